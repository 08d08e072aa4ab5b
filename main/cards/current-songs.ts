import { hydrateCardGrid, type SongText, songIdsIn } from '../../lib/cards/song-text.ts';
import type { CardGrid } from '../../lib/common/cards/grid.ts';
import { rows } from '../database/index.ts';

/** A grid with its songs' wording of today. */
export const withCurrentSongText = (grid: CardGrid): CardGrid => withCurrentSongTextAll([grid])[0] ?? grid;

/** The grids with every song's wording of today, read in one query. Whatever shows or prints a card goes through here. */
export const withCurrentSongTextAll = (grids: readonly CardGrid[]): CardGrid[] => {
  const songs = rows<SongText & { id: string }>(
    'SELECT id, title, artist FROM videos WHERE id IN (SELECT value FROM json_each(?))',
    JSON.stringify([...songIdsIn(grids)]),
  );
  const byId = new Map(songs.map((song) => [song.id, song]));
  return grids.map((grid) => hydrateCardGrid(grid, byId));
};
