/** What the host answers to a join. */
import { setLastGame } from '../../shared/storage/games.ts';
import { isRecord, textOf } from '../../shared/storage/read.ts';
import { hideBingoAlert, hideWaitingMessage, showWaitingMessage } from '../boxes/boxes.ts';
import { hideNotice, showNotice } from '../boxes/notice.ts';
import { hostAnswered } from '../connection/ask-host.ts';
import { cardCount, cardsView, joinForm, nameField } from '../elements.ts';
import { stopPolling } from '../settings/poll.ts';
import { state } from '../state.ts';
import { forgetSavedGame, getStoredState, markFields, saveSeat, saveWhole } from '../storage/saved-game.ts';
import { setJoinButtonBusy } from './join-button.ts';
import { returnToJoinForm } from './leave-seat.ts';

/** The player has asked for it, or holds it already. No other seat is taken: it would change where the page leads. */
const seatIsOurs = (id: string | null) =>
  state.joinPressed || (id !== null && (id === state.playerId || id === getStoredState().playerId));

/** Every seat message names its seat. */
const seatOf = (data: unknown): string | null => (isRecord(data) ? textOf(data.playerId) : null);
/**
 * True only when both ids are known and differ. With the page at seat 'a', a message for 'b' is
 * another's; one without an id is not, and neither is any while the page has no seat.
 */
const namesAnother = (id: string | null) => Boolean(state.playerId && id && id !== state.playerId);

const savePendingSeat = (gameCode: string, playerId: string) => {
  const { hostProtocol, showNextRequired, delaySeconds, hostAutoMark, autoMark, autoMarkChoice } = state;
  const { markDoubles, hasWinningCard, patternType, reviewLink } = state;
  saveWhole({
    ...{ gameCode, playerId, name: nameField.value.trim(), status: 'pending', seatAt: Date.now() },
    ...{ requestedCards: Number.parseInt(cardCount.value, 10), ...markFields() },
    ...{ hostProtocol, showNextRequired, delaySeconds, autoMarkEnabled: hostAutoMark, autoMark, autoMarkChoice },
    ...{ markDoubles, hasWinningCard, patternType, reviewLink },
  });
  // Recorded on a pending request already, before the host has accepted.
  setLastGame(gameCode);
};

/**
 * The wait for the host ends whatever the message holds; a seat is stored only with an id, a game
 * code and a claim to that seat.
 */
export const onRequestPending = (data: unknown) => {
  hostAnswered();
  setJoinButtonBusy(false);
  const id = seatOf(data);
  if (!id || !state.gameCode || !seatIsOurs(id)) return;
  state.playerId = id;
  joinForm.hidden = true;
  showWaitingMessage('Request Sent. Waiting for host approval...');
  savePendingSeat(state.gameCode, id);
};

/**
 * An answer without an id passes the first check, but counts as ours only while joinPressed is
 * set.
 */
const onAccepted = (id: string | null) => {
  if (namesAnother(id)) return;
  hideNotice();
  if (!seatIsOurs(id)) return;
  // An answer that names no seat leaves the id the page already has.
  state.playerId = id ?? state.playerId;
  saveSeat();
  // Cleared last: seatIsOurs needs it above for a seat the page did not hold yet. Later answers
  // must name the held seat.
  state.joinPressed = false;
  // The cards may have come before this answer, and then there is nothing to wait for.
  if (state.cardsData.length === 0) showWaitingMessage('Loading your cards...');
  cardsView.hidden = false;
  joinForm.hidden = true;
};

const turnAway = (reason: string) => {
  showNotice(reason);
  cardsView.hidden = true;
  joinForm.hidden = false;
};

/**
 * Data that is not a record leaves status undefined, which ends in the last branch as an
 * unexpected response.
 */
export const onRequestResponse = (data: unknown) => {
  const { status, message } = isRecord(data) ? data : {};
  const id = seatOf(data);
  hostAnswered();
  setJoinButtonBusy(false);
  hideWaitingMessage();
  if (status === 'accepted') onAccepted(id);
  else if (status === 'denied') {
    if (namesAnother(id)) return;
    turnAway('Your join request was denied.');
    // Only a denial drops the saved game; the refusals below leave it stored.
    forgetSavedGame();
  } else if (status === 'invalid_code' || status === 'no_game') {
    turnAway(textOf(message) ?? 'Invalid game code or no active game');
  } else turnAway(`Unexpected response: ${status}`);
};

/**
 * returnToJoinForm raises joinSession, so the answer to a bingo call still under way is ignored
 * when it comes.
 */
export const onRemovedByHost = (data: unknown) => {
  if (namesAnother(seatOf(data))) return;
  hideWaitingMessage();
  hideBingoAlert();
  stopPolling();
  returnToJoinForm();
  showNotice('The host has removed you from this game. You can join again now.');
};

export const onResumeFailed = (data: unknown) => {
  hideWaitingMessage();
  // The || also covers an empty message, which ?? would show as a blank notice.
  showNotice((isRecord(data) && textOf(data.message)) || 'Player not found');
  returnToJoinForm();
};
