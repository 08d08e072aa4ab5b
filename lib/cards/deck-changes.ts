import { type CardGrid, isFreeCell } from '../common/cards/grid.ts';
import { songLabel } from './checks/printed-text.ts';

/** How a deck differs from its playlist of today. */
export interface DeckChanges {
  /** The songs on the cards that have left the playlist. */
  gone: string[];
  /** How many songs of the playlist are on no card. */
  missing: number;
}

export const deckChanges = (grids: readonly CardGrid[], inPlaylist: ReadonlySet<string>): DeckChanges => {
  const onCards = new Map<string, string>();
  for (const cell of grids.flat(2)) if (cell?.id && !isFreeCell(cell)) onCards.set(cell.id, songLabel(cell));
  return {
    gone: [...onCards].flatMap(([id, label]) => (inPlaylist.has(id) ? [] : label)),
    missing: inPlaylist.difference(onCards).size,
  };
};
