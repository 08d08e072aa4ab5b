/**
 * Shows the game on the squares. All of it follows from the page's state, so it is always worked out whole; only what differs
 * is written, which keeps a running animation going.
 */
import { isFreeCell } from '../../../lib/common/cards/grid.ts';
import { drawnCards } from '../cards/drawn-cards.ts';
import { scheduleFitCardText } from '../cards/fit-text.ts';
import { state } from '../state.ts';
import { cardHints, doubledSongs, markState, shownVideos } from './rules.ts';

const setFlag = (square: HTMLElement, name: 'marked' | 'double', on: boolean) => {
  const value = on ? '1' : '';
  if ((square.dataset[name] ?? '') !== value) square.dataset[name] = value;
};

const setClass = (square: HTMLElement, name: string, on: boolean): boolean => {
  const changes = square.classList.contains(name) !== on;
  if (changes) square.classList.toggle(name, on);
  return changes;
};

const paintMark = (square: HTMLElement, marked: boolean) => {
  if (square.getAttribute('aria-pressed') !== String(marked)) square.setAttribute('aria-pressed', String(marked));
  setFlag(square, 'marked', marked);
};

export const paintCards = () => {
  const shown = shownVideos();
  const doubled = state.markDoubles ? doubledSongs() : new Set<string>();
  let hintsChanged = false;
  for (const { card, squares } of drawnCards) {
    const { winning, required } = cardHints(card, shown);
    card.grid.flat().forEach((cell, index) => {
      const square = squares[index];
      if (!square || isFreeCell(cell)) return;
      const marked = markState(card.number, cell.id);
      const wins = winning.has(index);
      paintMark(square, marked);
      const lineChanges = setClass(square, 'winning', wins);
      const frameChanges = setClass(square, 'next-required', required.has(index) && !wins);
      hintsChanged ||= lineChanges || frameChanges;
      setFlag(square, 'double', doubled.has(cell.id) && !marked && !wins);
    });
  }
  // A title keeps clear of its square's frame and tick.
  if (hintsChanged) scheduleFitCardText();
};
