import { row } from '../database/index.ts';
import { type VenueSnapshot, venueSnapshot } from '../venues/index.ts';

/** The venue chosen for tonight. */
export const currentVenueSnapshot = (): VenueSnapshot =>
  venueSnapshot(row<{ id: string | null }>('SELECT current_venue_id AS id FROM game_settings LIMIT 1')?.id);

/** The venue a game of the history was played at, and the name of its playlist. */
export const gameVenueSnapshot = (gameId: string): VenueSnapshot & { playlistName: string | null } => {
  const game = row<{ venue_id: string | null; venue_name: string | null; playlistName: string | null }>(
    `SELECT game.venue_id, game.venue_name, playlist.name AS playlistName
     FROM game_history AS game LEFT JOIN playlists AS playlist ON playlist.id = game.playlistId
     WHERE game.id = ?`,
    gameId,
  );
  const snapshot = venueSnapshot(game?.venue_id);
  return { ...snapshot, name: snapshot.name ?? game?.venue_name ?? null, playlistName: game?.playlistName ?? null };
};
