/*
 * Turns card verdicts into list items, replacing the former ones at each call, and hides the list
 * when there are no verdicts.
 */
import type { CardVerdict } from '../lib/common/game/patterns.ts';
import { make } from '../public/shared/make.ts';

/** The verdict on each card of a player. */
export const drawChips = (list: HTMLElement, cards: readonly CardVerdict[]) => {
  const chip = ({ cardNumber, isWin }: CardVerdict) =>
    make('li', { className: isWin ? 'win' : '' }, `${isWin ? '✓' : '✕'} #${cardNumber}`);
  list.replaceChildren(...cards.map(chip));
  list.hidden = cards.length === 0;
};
