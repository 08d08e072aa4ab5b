import { hydrateCardGrid, type SongText, songIdsIn } from '../../lib/cards/song-text.ts';
import type { CardGrid } from '../../lib/common/cards/grid.ts';
import { rows } from '../database/index.ts';

/** A grid with its songs' wording of today. */
export const withCurrentSongText = (grid: CardGrid): CardGrid => withCurrentSongTextAll([grid])[0] ?? grid;

/** Titles and artists of today by song, read in one query. */
export const currentSongTexts = (ids: Iterable<string>): Map<string, SongText> =>
  new Map(
    rows<SongText & { id: string }>(
      'SELECT id, title, artist FROM videos WHERE id IN (SELECT value FROM json_each(?))',
      JSON.stringify([...ids]),
    ).map((song) => [song.id, song]),
  );

/** The grids with every song's wording of today, read in one query. Whatever shows or prints a card goes through here. */
export const withCurrentSongTextAll = (grids: readonly CardGrid[]): CardGrid[] => {
  const songs = currentSongTexts(songIdsIn(grids));
  return grids.map((grid) => hydrateCardGrid(grid, songs));
};
