import type { PlaylistWithCards } from '../../lib/common/cards/deck.ts';
import { rows } from '../database/index.ts';
import { SONGS_EDITED_SINCE_CARDS_SQL } from '../library/index.ts';

/** Every playlist with the size and state of its deck. */
export const playlistsWithCards = () =>
  rows<PlaylistWithCards>(
    `SELECT id, name, updatedAt AS playlistUpdated, cardsUpdated, grid_size, has_free_space,
       (SELECT count(*) FROM cards WHERE cards.playlistId = playlists.id) AS cardCount,
       ${SONGS_EDITED_SINCE_CARDS_SQL}
     FROM playlists`,
  );
