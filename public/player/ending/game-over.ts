import { reviewUrl, webAddress } from '../../shared/address/web-address.ts';
import { make } from '../../shared/make.ts';
import { fetchClaimContext } from '../../shared/pass/claim-context.ts';
import { passCode } from '../../shared/storage/device.ts';
import { hideBingoAlert, hideWaitingMessage } from '../boxes/boxes.ts';
import { hideNotice } from '../boxes/notice.ts';
import { releaseWakeLock } from '../boxes/wake-lock.ts';
import { removeCards } from '../cards/card-view.ts';
import { hideRoundClaim } from '../cards/round-claim.ts';
import { hostAnswered } from '../connection/ask-host.ts';
import { hideConnectionBanner } from '../connection/banner.ts';
import { forgetTabGame } from '../connection/reason.ts';
import { joinForm } from '../elements.ts';
import { forgetMarks } from '../join/leave-seat.ts';
import { cancelReveals } from '../play/reveal.ts';
import { stopPolling } from '../settings/poll.ts';
import { state } from '../state.ts';
import { forgetSavedGame, getStoredState } from '../storage/saved-game.ts';

let gameOverBox: HTMLElement | null = null;

/** Opens beside the page, and cannot reach back into it. */
const linkButton = (text: string, href: string) =>
  make('a', { className: 'link-button', href, target: '_blank', rel: 'noopener noreferrer' }, text);

/** Its place is taken at once, so that the review button never moves under a finger. */
const fillPassLine = async (line: HTMLElement) => {
  const address = passCode() && (state.cachedPassUrl ?? webAddress((await fetchClaimContext('digital'))?.passUrl));
  if (address) line.replaceChildren(linkButton('See your Pass and wins', address));
  else line.remove();
};

const showGameOver = (message: string, reviewLink: unknown) => {
  if (gameOverBox) return;
  state.gameHasEnded = true;
  hideConnectionBanner();
  hideNotice();
  hideBingoAlert();
  hideWaitingMessage();
  const passLine = make('p', { className: 'pass-line' });
  // The links stay out of what is read out: the first of them comes later, and all would be read again.
  const words = make('div', {}, make('h2', {}, 'Game Over'), make('p', {}, message));
  words.setAttribute('role', 'alert');
  gameOverBox = make('div', { id: 'game-over', className: 'tb-box tb-centred' }, words, passLine);
  const review = reviewUrl(reviewLink);
  if (review) {
    gameOverBox.append(
      make('p', {}, 'Enjoyed the game? Please leave a review'),
      make('p', {}, linkButton('Leave a Review', review)),
    );
  }
  document.body.append(gameOverBox);
  fillPassLine(passLine);
};

/** The page forgets the game as it shows its end: nothing of it comes back on a reload or into the next one. */
export const onGameOver = () => {
  showGameOver('Thank you for playing!', getStoredState().reviewLink);
  hostAnswered();
  joinForm.hidden = true;
  hideRoundClaim();
  removeCards();
  cancelReveals();
  forgetSavedGame();
  forgetMarks();
  forgetTabGame();
  releaseWakeLock();
  stopPolling();
};
