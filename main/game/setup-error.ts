import { row } from '../database/index.ts';
import { gameSettings } from './settings.ts';

/** Why no game may open for the room yet, in words for the host, or null. The loaded playlist does when none is named. */
export const gameSetupError = (playlistId: string | null = null): string | null => {
  const { current_playlist_id, current_venue_id } = gameSettings();
  if (!row('SELECT 1 FROM playlists WHERE id IN (?, ?)', playlistId, current_playlist_id)) {
    return 'Load a playlist first, so the game knows what is being played.';
  }
  if (!current_venue_id && row('SELECT 1 FROM venues LIMIT 1')) {
    return "Select the venue first, or tonight's games cannot be scored into a venue competition.";
  }
  return null;
};
