/** Cards for tests of phones. The songs of a card are named by its number and their square: "1-00" is the first of card 1. */
import { type CardCell, FREE_CELL_ID } from '../../lib/common/cards/grid.ts';
import type { PhoneCard } from '../../lib/common/phone-game/protocol.ts';

const FREE: CardCell = { id: FREE_CELL_ID, title: '★', artist: '' };

export const phoneCard = (
  number: number,
  { size = 4, free = false, title = (song: string) => `Song ${song}` } = {},
): PhoneCard => ({
  number,
  grid: Array.from({ length: size }, (_, row) =>
    Array.from({ length: size }, (_, column): CardCell => {
      const middle = Math.floor(size / 2);
      const id = `${number}-${row}${column}`;
      return free && row === middle && column === middle ? FREE : { id, title: title(id), artist: 'Someone' };
    }),
  ),
});

/** A whole row of a card. */
export const rowOf = (card: PhoneCard, row: number): string[] => (card.grid[row] ?? []).map(({ id }) => id);
