import { isRecord, textOf } from '../../shared/storage/read.ts';
import { hideWaitingMessage } from '../boxes/boxes.ts';
import { requestWakeLock } from '../boxes/wake-lock.ts';
import { keepShownOnCards } from '../play/kept-marks.ts';
import { startPolling } from '../settings/poll.ts';
import { state, UNNAMED_PLAYLIST } from '../state.ts';
import { saveFields } from '../storage/saved-game.ts';
import { renderCards } from './card-view.ts';
import { cardsOf, sanitizeMask } from './read-cards.ts';
import { showRoundClaim } from './round-claim.ts';

/** The whole hand, which the host sends at every connection. Marks are kept by card and song, whatever the order. */
export const onCards = async (message: unknown) => {
  const { cards, playlistName, patternType, customPatternMask, reviewLink } = isRecord(message) ? message : {};
  const isFirstIssue = state.cardsData.length === 0;
  const session = state.joinSession;
  state.cardsData = cardsOf(cards);
  keepShownOnCards();
  state.playlistName = textOf(playlistName) ?? UNNAMED_PLAYLIST;
  state.patternType = textOf(patternType) ?? 'horizontal';
  state.customPatternMask = sanitizeMask(customPatternMask);
  state.reviewLink = textOf(reviewLink);
  saveFields({
    cardsData: state.cardsData,
    playlistName: state.playlistName,
    patternType: state.patternType,
    customPatternMask: state.customPatternMask,
    reviewLink: state.reviewLink,
  });
  hideWaitingMessage();

  if (isFirstIssue) await showRoundClaim(state.cardsData.length, session);
  // The player has left the seat meanwhile, or the game is over.
  if (session !== state.joinSession || state.gameHasEnded) return;
  renderCards();
  requestWakeLock();
  startPolling();
};
