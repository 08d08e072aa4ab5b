import { nextRound, type Round, roundOf } from '../../lib/claims/round-claim.ts';
import { storedGigDate } from '../../lib/common/venues/gig-date.ts';
import { row, rows } from '../database/index.ts';
import { currentDigitalGame, currentGameHistoryId, currentVenueSnapshot, gameSettings } from '../game/index.ts';

/** Tonight's game as players are told of it. */
export interface RoundContext {
  /** Null before anybody was counted in it: reading never makes it. */
  gameHistoryId: string | null;
  /** Of the loaded playlist. Without one there is no round to claim. */
  playlistId: string | null;
  venueName: string | null;
  playlistName: string | null;
  round: Round | null;
}

/** The games of this night at this venue. Each of them began after midnight of the night's own date. */
const tonightsGames = () => {
  const { id, venue } = currentVenueSnapshot();
  const tonight = storedGigDate(new Date().toISOString(), venue);
  return rows<{ id: string; datetime: string }>(
    'SELECT id, datetime FROM game_history WHERE venue_id IS ? AND datetime >= ?',
    id,
    new Date(`${tonight}T00:00`).toISOString(),
  ).filter(({ datetime }) => storedGigDate(datetime, venue) === tonight);
};

const playlistName = (id: string | null): string | null =>
  currentDigitalGame?.playlistName ??
  row<{ name: string }>('SELECT name FROM playlists WHERE id = ?', id)?.name ??
  null;

export const roundContext = (): RoundContext => {
  const playlistId = gameSettings().current_playlist_id || null;
  const gameHistoryId = currentGameHistoryId();
  const games = tonightsGames();
  return {
    gameHistoryId,
    playlistId,
    venueName: currentVenueSnapshot().name,
    playlistName: playlistName(playlistId),
    round: gameHistoryId ? roundOf(games, gameHistoryId) : nextRound(games),
  };
};
