/*
 * Decides when the player may call bingo, for which card, and what they are told afterwards.
 * updateButtonState derives the button from the page's state, so it must run after any change to
 * cards, marks, seat or lock. onCallPress picks the card and checks the connection, callCard emits
 * the call, and onAnswer turns the host's reply into a notice. bingoCallInFlight bars a second
 * call for five seconds.
 */
import {
  CALL_FAILED_MESSAGE,
  CALL_LOCKED_MESSAGE,
  CALL_REFRESH_MESSAGE,
  CALL_WAITING_MESSAGE,
} from '../../../lib/common/phone-game/messages.ts';
import { type PhoneCard, PLAYER_PROTOCOL } from '../../../lib/common/phone-game/protocol.ts';
import { isRecord, textOf } from '../../shared/storage/read.ts';
import { showNotice, withdrawNotice } from '../boxes/notice.ts';
import { activeIndex, cardsPerView, slider } from '../cards/slider.ts';
import { showConnectionBanner } from '../connection/banner.ts';
import { callBingo } from '../elements.ts';
import { state } from '../state.ts';
import { cardHasWon, isAnyCardWinning, paperRules } from './rules.ts';

const IN_FLIGHT_MS = 5000;
const NOT_SENT_MS = 6000;
const NOT_SENT_MESSAGE = 'Connection unstable — your bingo call was NOT sent. Please try again in a moment.';

let bingoCallInFlight = false;

/** A winning card on the screen comes before one that is off it. */
const cardToCall = (): PhoneCard | undefined => {
  // With activeIndex 2 and two cards per view, this takes the cards at 2 and 3.
  const onScreen = state.cardsData.slice(activeIndex(), activeIndex() + cardsPerView());
  // The last fallback matters under paper rules, where a call needs no winning card.
  return onScreen.find(cardHasWon) ?? state.cardsData.find(cardHasWon) ?? state.cardsData[activeIndex()];
};

const buttonNow = (): { label: string; enabled: boolean } => {
  if (state.cardsData.length === 0 || state.callLocked) return { label: 'Call Bingo', enabled: false };
  if (bingoCallInFlight) return { label: 'Calling…', enabled: false };
  if (!state.playerId || !(paperRules() || isAnyCardWinning())) return { label: 'Call Bingo', enabled: false };
  // With several cards the label names the one to be called, such as 'CALL BINGO – Card 7'.
  const names = !paperRules() && state.cardsData.length > 1;
  return { label: names ? `CALL BINGO – Card ${cardToCall()?.number}` : 'CALL BINGO!', enabled: true };
};

export const updateButtonState = () => {
  const { label, enabled } = buttonNow();
  callBingo.disabled = !enabled;
  if (callBingo.textContent !== label) callBingo.textContent = label;
};

/** The host checked a call and found no bingo. Unless a song has played since, the player's calls wait for the next one. */
export const onCallRefused = (refusal: { locked?: boolean; message?: string } | undefined) => {
  // Only an explicit false avoids the lock; a refusal that leaves the field out locks too.
  if (refusal?.locked !== false) state.callLocked = true;
  showNotice(textOf(refusal?.message) ?? CALL_LOCKED_MESSAGE);
  updateButtonState();
};

const onAnswer = (answer: unknown) => {
  const { success, locked, waiting, refresh, error, message } = isRecord(answer) ? answer : {};
  // An answer later than five seconds finds the failure notice already up, and it no longer holds.
  withdrawNotice(CALL_FAILED_MESSAGE);
  if (locked) onCallRefused({ locked: true, message: textOf(error) ?? CALL_LOCKED_MESSAGE });
  else if (waiting) showNotice(textOf(message) ?? CALL_WAITING_MESSAGE);
  else if (refresh) showNotice(textOf(error) ?? CALL_REFRESH_MESSAGE);
  // A call that was made every phone is told of.
  else if (!success) showNotice(textOf(error) ?? CALL_FAILED_MESSAGE);
};

const callCard = (playerId: string, { number }: PhoneCard) => {
  // returnToJoinForm raises joinSession, so an answer or timeout from a seat since given up shows
  // nothing.
  const session = state.joinSession;
  let answered = false;
  bingoCallInFlight = true;
  updateButtonState();
  state.socket?.emit('call-bingo', { playerId, cardNumber: number, protocol: PLAYER_PROTOCOL }, (answer) => {
    answered = true;
    if (session === state.joinSession && !state.gameHasEnded) onAnswer(answer);
  });
  // Runs its full time even after an early answer, and clears the flag whatever the session, or
  // the button would stay at 'Calling…'.
  setTimeout(() => {
    bingoCallInFlight = false;
    updateButtonState();
    if (!answered && session === state.joinSession && !state.gameHasEnded) showNotice(CALL_FAILED_MESSAGE);
  }, IN_FLIGHT_MS);
};

export const onCallPress = () => {
  const { playerId, socket } = state;
  if (!playerId) {
    showNotice('Error: Player ID not available. Please try rejoining.');
    return;
  }
  const card = cardToCall();
  if (!slider || !card || bingoCallInFlight) return;
  if (!socket?.connected) {
    showConnectionBanner(NOT_SENT_MESSAGE, NOT_SENT_MS);
    return;
  }
  const position = state.cardsData.indexOf(card);
  // Brings a winning card that is off the front into view as it is called.
  if (position !== activeIndex()) slider.scrollTo(position);
  callCard(playerId, card);
};
