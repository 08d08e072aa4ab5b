import type { StoredCard } from '../../lib/common/cards/deck.ts';
import type { CardGrid } from '../../lib/common/cards/grid.ts';
import { row } from '../database/index.ts';
import { withCurrentSongText } from './current-songs.ts';

const parsedGrid = (text: string): CardGrid | null => {
  try {
    return JSON.parse(text);
  } catch {
    return null;
  }
};

/** A card of a deck with its songs' wording of today. A damaged one comes as it is stored: whoever asks reports it. */
export const cardByNumber = (playlistId: string, cardNumber: number): StoredCard | undefined => {
  const card = row<StoredCard>(
    'SELECT * FROM cards WHERE playlistId = ? AND cardNumber = ? LIMIT 1',
    playlistId,
    cardNumber,
  );
  const grid = card && parsedGrid(card.grid);
  return grid ? { ...card, grid: JSON.stringify(withCurrentSongText(grid)) } : card;
};
