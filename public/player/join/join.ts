/*
 * Turns a press on Join into a join-request to the host. pressJoin settles the game code, opens a
 * game this phone already has cards in, reads the form, sees to the connection and marks the
 * button busy. sendRequest then waits for whenGameIsKnown and the sign-in step before it emits.
 * The page may change sockets during these waits, so the socket is compared again after each.
 * makeKeptJoin repeats a join that the sign-in trip broke off, through the same pressJoin.
 */
import { PLAYER_PROTOCOL } from '../../../lib/common/phone-game/protocol.ts';
import { withDigits } from '../../../lib/common/players/look-alikes.ts';
import { cameFromSignIn } from '../../shared/pass/token.ts';
import { getDeviceId, passCode } from '../../shared/storage/device.ts';
import { nameGameInUrl } from '../address/address-bar.ts';
import { showNotice } from '../boxes/notice.ts';
import { askHost } from '../connection/ask-host.ts';
import { showConnectionBanner } from '../connection/banner.ts';
import { whenGameIsKnown } from '../connection/game-owner.ts';
import { connectTo, gameOf, isOpening } from '../connection/page-socket.ts';
import { cardCount, codeField, joinButton, joinForm, nameField } from '../elements.ts';
import { state } from '../state.ts';
import { seatWithCardsIn } from '../storage/seats.ts';
import { chooseCardCount } from './card-count.ts';
import { setJoinButtonBusy } from './join-button.ts';
import { takePendingJoin } from './kept-join.ts';
import { signInBeforeJoining } from './sign-in.ts';

const OFFLINE_MESSAGE = 'Connection unstable — please wait a moment and try again.';
const NOT_SENT_MESSAGE = 'Connection unstable — your request was not sent. Please wait a moment and try again.';

/** A game this phone holds cards in is opened, not joined again: its marks are kept that way. */
const openGame = (code: string) => {
  if (navigator.onLine) location.replace(`/digital?code=${encodeURIComponent(code)}`);
  else showConnectionBanner(OFFLINE_MESSAGE);
};

/** What the player asks for, or null once they have been told what is missing. */
const readForm = () => {
  const name = nameField.value.trim();
  const cards = Number.parseInt(cardCount.value, 10);
  if (!name) showNotice('Please enter your name');
  else if (!(cards >= 1)) showNotice('Please select a valid number of cards');
  else return { name, cards };
  return null;
};

const sendRequest = (code: string, name: string, cards: number) => {
  const { socket } = state;
  if (!socket) return;
  whenGameIsKnown(socket, (passAllowed) => {
    // The player has gone on to another game.
    if (state.socket !== socket) return;
    signInBeforeJoining(passAllowed, { code, name, cards }, () => {
      if (state.socket !== socket) return;
      // A Pass code goes out only where the game allows passes; otherwise the player joins without
      // one.
      const pass = passAllowed ? passCode() : null;
      const request = { name, cards, code, deviceId: getDeviceId(), passCode: pass, protocol: PLAYER_PROTOCOL };
      askHost(() => socket.emit('join-request', request));
    });
  });
};

export const pressJoin = () => {
  // Needed for more than clicks: joinByDigits and pressWhenConnected call this too.
  if (joinButton.disabled) return;
  state.gameHasEnded = false;
  const typed = codeField.value.trim().toUpperCase();
  // A typed code that differs from the current one only in look-alike letters does not replace it.
  if (typed && (!state.gameCode || withDigits(typed) !== withDigits(state.gameCode))) state.gameCode = typed;
  const { gameCode } = state;
  if (!gameCode) {
    showNotice('Please enter a game code');
    return;
  }
  if (!state.playerId && seatWithCardsIn(gameCode)) {
    openGame(gameCode);
    return;
  }
  nameGameInUrl(gameCode);
  const asked = readForm();
  if (!asked) return;

  // Set before the request leaves, since seatIsOurs takes a new seat only while this is true.
  state.joinPressed = true;
  if (!state.socket || !gameOf(state.socket)) connectTo(gameCode);
  else if (!state.socket.connected && !isOpening(state.socket)) {
    showConnectionBanner(NOT_SENT_MESSAGE);
    return;
  }
  setJoinButtonBusy(true);
  sendRequest(gameCode, asked.name, asked.cards);
};

/**
 * The first look is immediate, so 40 looks span 39 waits of 200 ms, about 7.8 seconds.
 */
const LOOKS = 40;
const LOOK_EVERY_MS = 200;

/** Presses Join for a player who is back from signing in, as soon as there is a connection. */
const pressWhenConnected = (looks: number) => {
  if (state.playerId || joinForm.hidden) return;
  if (state.socket?.connected) pressJoin();
  else if (looks > 1) setTimeout(() => pressWhenConnected(looks - 1), LOOK_EVERY_MS);
};

export const makeKeptJoin = () => {
  const kept = cameFromSignIn ? takePendingJoin() : null;
  // The kept join is already used up here, so one that does not match this game is dropped for
  // good.
  if (!kept || state.playerId || joinForm.hidden || kept.code.toUpperCase() !== state.gameCode) return;
  nameField.value = kept.name;
  chooseCardCount(kept.cards);
  pressWhenConnected(LOOKS);
};
