import { slides } from '../elements.ts';
import { state } from '../state.ts';
import { saveMarkState } from '../storage/saved-game.ts';
import { updateButtonState } from './call-bingo.ts';
import { paintCards } from './paint.ts';
import { isAnyCardWinning, markKey } from './rules.ts';

/** Turns the mark of a square over. What is shown on it decides, not what the game says. */
const toggleMark = (square: HTMLElement) => {
  const { songId = '', cardNumber, marked: shownMark } = square.dataset;
  const marked = shownMark !== '1';
  const key = markKey(Number(cardNumber), songId);
  const shown = state.playedVideos.has(songId) && !state.pendingVideos.has(songId);
  state.keptBySwitch.delete(key);
  // A tap taken back before the song shows leaves the square to auto-mark again.
  if (!marked && !shown && !state.markOnReveal.has(songId)) state.manualOverrides.delete(key);
  else state.manualOverrides.set(key, marked);
  state.hasWinningCard = isAnyCardWinning();
  saveMarkState({ hasWinningCard: state.hasWinningCard, reviewLink: state.reviewLink });
  paintCards();
  updateButtonState();
};

export const watchSquares = () => {
  slides.addEventListener('click', ({ target }) => {
    const square = target instanceof Element && target.closest<HTMLElement>('button.square');
    if (square) toggleMark(square);
  });
};
