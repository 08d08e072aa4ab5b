import { isFreeCell } from '../../../lib/common/cards/grid.ts';
import type { PhoneCard } from '../../../lib/common/phone-game/protocol.ts';
import { make } from '../../shared/make.ts';
import type { DrawnCard } from './drawn-cards.ts';

const drawFreeSquare = () => {
  const square = make('div', { className: 'square free' }, make('span', {}, '★'));
  square.setAttribute('role', 'img');
  square.setAttribute('aria-label', 'Free square');
  return square;
};

const drawSquares = ({ grid, number }: PhoneCard): HTMLElement[] =>
  grid.flat().map((cell) => {
    const square = isFreeCell(cell)
      ? drawFreeSquare()
      : make('button', { type: 'button', className: 'square' }, make('span', { className: 'title' }, cell.title ?? ''));
    square.dataset.songId = cell.id;
    square.dataset.cardNumber = String(number);
    return square;
  });

/** The slide of one card, with its squares. */
export const drawCard = (card: PhoneCard, playlist: string): DrawnCard & { slide: HTMLElement } => {
  const size = card.grid.length;
  const squares = drawSquares(card);
  const table = make('table', { className: `g${Math.min(5, Math.max(3, size))}` });
  // The squares are buttons under a heading; rows and columns would only be read out between them.
  table.setAttribute('role', 'presentation');
  for (let first = 0; first < squares.length; first += size) {
    const row = table.insertRow();
    for (const square of squares.slice(first, first + size)) {
      const cell = row.insertCell();
      cell.style.width = `${(100 / size).toFixed(2)}%`;
      cell.append(square);
    }
  }
  // A long name is cut short before the number is.
  const heading = make('h2', { className: 'card-heading' }, make('span', {}, playlist), ` - Card ${card.number}`);
  const slide = make('section', { className: 'card' }, heading, make('div', { className: 'grid' }, table));
  return { card, squares, slide };
};
