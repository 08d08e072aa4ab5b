import type { Venue } from '../../lib/common/venues/venue.ts';
import { row } from '../database/index.ts';

/** The venue as records copy it: renaming or deleting it later leaves them as they were written. */
export interface VenueSnapshot {
  id: string | null;
  code: string | null;
  name: string | null;
  /** Its hours decide which night a moment belongs to. */
  venue: Venue | null;
}

const snapshotOf = (id: string | null | undefined): VenueSnapshot => {
  const venue = (id && row<Venue>('SELECT * FROM venues WHERE id = ?', id)) || null;
  return { id: id || null, code: venue?.code ?? null, name: venue?.name ?? null, venue };
};

/** The venue chosen for tonight. */
export const currentVenueSnapshot = (): VenueSnapshot =>
  snapshotOf(row<{ id: string | null }>('SELECT current_venue_id AS id FROM game_settings LIMIT 1')?.id);

/** The venue a game of the history was played at, and the name of its playlist. */
export const gameVenueSnapshot = (gameId: string): VenueSnapshot & { playlistName: string | null } => {
  const game = row<{ venue_id: string | null; venue_name: string | null; playlistName: string | null }>(
    `SELECT game.venue_id, game.venue_name, playlist.name AS playlistName
     FROM game_history AS game LEFT JOIN playlists AS playlist ON playlist.id = game.playlistId
     WHERE game.id = ?`,
    gameId,
  );
  const snapshot = snapshotOf(game?.venue_id);
  return { ...snapshot, name: snapshot.name ?? game?.venue_name ?? null, playlistName: game?.playlistName ?? null };
};
