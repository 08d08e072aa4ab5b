/** Brings the saved game back after a reload, as it was when the page went. */
import { numberOf, textOf, textsOf } from '../shared/storage/read.ts';
import { hideWaitingMessage, showWaitingMessage } from './boxes/boxes.ts';
import { showErrorMessage } from './boxes/error-message.ts';
import { requestWakeLock } from './boxes/wake-lock.ts';
import { renderCards } from './cards/card-view.ts';
import { cardsOf, sanitizeMask } from './cards/read-cards.ts';
import { joinForm, nameField } from './elements.ts';
import { keepShownOnCards } from './play/kept-marks.ts';
import { restoreHolds } from './play/reveal.ts';
import { state, UNNAMED_PLAYLIST } from './state.ts';
import { forgetSavedGame, getStoredState, type StoredGame } from './storage/saved-game.ts';
import { applyTheme } from './theme/apply-theme.ts';

/**
 * Rebuilds the Map from saved pairs and drops whatever has another shape: ["1-1-03", true] stays,
 * ["1-1-03", 1] goes. Anything but an array gives an empty Map, and of two pairs with the same key
 * the later one wins.
 */
const marksOf = (value: unknown): Map<string, boolean> =>
  new Map(
    (Array.isArray(value) ? value : []).filter(
      (entry): entry is [string, boolean] =>
        Array.isArray(entry) && typeof entry[0] === 'string' && typeof entry[1] === 'boolean',
    ),
  );

const restoreState = (saved: StoredGame) => {
  // Stored values are unknown until checked, so each field has a fallback. `showNextRequired` is
  // on unless saved as false, while the other switches are off unless saved as true. The host's
  // switch is stored under the name `autoMarkEnabled`.
  Object.assign(state, {
    manualOverrides: marksOf(saved.manualOverrides),
    keptBySwitch: new Set(textsOf(saved.keptBySwitch)),
    playedVideos: new Set(textsOf(saved.playedVideos)),
    unmarkedVideos: new Set(textsOf(saved.unmarkedVideos)),
    hostProtocol: numberOf(saved.hostProtocol) ?? state.hostProtocol,
    hostAutoMark: saved.autoMarkEnabled === true,
    autoMark: saved.autoMark === true,
    autoMarkChoice: typeof saved.autoMarkChoice === 'boolean' ? saved.autoMarkChoice : null,
    showNextRequired: saved.showNextRequired !== false,
    markDoubles: saved.markDoubles === true,
    hasWinningCard: saved.hasWinningCard === true,
    patternType: textOf(saved.patternType) ?? 'horizontal',
    customPatternMask: sanitizeMask(saved.customPatternMask),
    reviewLink: textOf(saved.reviewLink),
    cardsData: cardsOf(saved.cardsData),
    playlistName: textOf(saved.playlistName) ?? UNNAMED_PLAYLIST,
  });
  restoreHolds(saved.pendingUntil, saved.markOnReveal);
};

const takeSeatAgain = (saved: StoredGame, gameCode: string, playerId: string) => {
  state.gameCode = gameCode;
  state.playerId = playerId;
  nameField.value = textOf(saved.name) ?? '';
  restoreState(saved);
  // Needs the restored songs and marks in `state`, and comes before `renderCards` so that the
  // first drawing already includes what it keeps.
  keepShownOnCards();
  applyTheme(saved.theme);
  joinForm.hidden = true;
  if (state.cardsData.length > 0) {
    hideWaitingMessage();
    renderCards();
    requestWakeLock();
  } else showWaitingMessage(saved.status === 'pending' ? 'Waiting for approval...' : 'Reconnecting...');
};

export const restoreSavedGame = () => {
  const saved = getStoredState();
  // `state.gameCode` is in capitals; without the same here, a saved "abcd" would pass for another
  // game than "ABCD".
  const gameCode = textOf(saved.gameCode)?.toUpperCase() ?? null;
  const playerId = textOf(saved.playerId);
  // Only two known codes can disagree. With no code on the page, the saved seat decides which game
  // this is.
  const ofAnother = state.gameCode !== null && gameCode !== null && gameCode !== state.gameCode;
  if (gameCode && playerId && !ofAnother) {
    takeSeatAgain(saved, gameCode, playerId);
    return;
  }
  // Settings that came before anybody had joined are no game; half a seat is a broken one.
  forgetSavedGame();
  // A whole seat in this game has returned above, so exactly one of the two values is present
  // here. A seat in another game is dropped without a message.
  if (!ofAnother && (gameCode || playerId)) {
    showErrorMessage('Your saved game data seems incomplete. Please try joining again.');
  }
};
