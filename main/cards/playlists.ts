import type { PlaylistWithCards } from '../../lib/common/cards/deck.ts';
import { rows, run } from '../database/index.ts';
import { SONGS_EDITED_SINCE_CARDS_SQL } from '../library/index.ts';

/** Every playlist with the size and state of its deck. */
export const playlistsWithCards = () =>
  rows<PlaylistWithCards>(
    `SELECT id, name, updatedAt AS playlistUpdated, cardsUpdated, grid_size, has_free_space,
       (SELECT count(*) FROM cards WHERE cards.playlistId = playlists.id) AS cardCount,
       ${SONGS_EDITED_SINCE_CARDS_SQL}
     FROM playlists`,
  );

/** Sets the grid of a playlist's next deck; the deck it has needs generating again. */
export const updatePlaylistGrid = (playlistId: string, gridSize: number, freeSquare: boolean) => {
  run(
    'UPDATE playlists SET grid_size = ?, has_free_space = ?, cardsUpdated = 0 WHERE id = ?',
    gridSize,
    Number(freeSquare),
    playlistId,
  );
  return { success: true } as const;
};
