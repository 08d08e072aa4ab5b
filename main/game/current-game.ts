/**
 * The game being set up or played. Players are counted before the first song, so its row in the history is made by the
 * first write that needs one, and reading never makes it. Its id is stored and outlives a restart during a gig.
 */
import { storedGigDate } from '../../lib/common/venues/gig-date.ts';
import { row, run, transaction } from '../database/index.ts';
import { hasPaperClaims } from '../participation/index.ts';
import { currentDigitalGame } from './digital-game.ts';
import { createGameHistoryRow } from './game-history.ts';
import { currentVenueSnapshot } from './venue-snapshot.ts';

export const storedGameId = (): string | null =>
  row<{ id: string | null }>('SELECT current_game_history_id AS id FROM game_settings LIMIT 1')?.id || null;

const setStoredGameId = (id: string | null) => {
  run('UPDATE game_settings SET current_game_history_id = ? WHERE id = (SELECT id FROM game_settings LIMIT 1)', id);
};

export const clearCurrentGame = () => setStoredGameId(null);

const NIGHT_HOURS = 12;

let songsWerePlayed = () => false;

/** The room that keeps the round's songs says how to see whether there are any. */
export const seeWhetherPlaying = (look: () => boolean) => {
  songsWerePlayed = look;
};

/** A game whose songs are being played goes on past midnight. One that is taken up on another day is another game. */
const isOfTonight = (datetime: string): boolean => {
  const { venue } = currentVenueSnapshot();
  const now = new Date();
  const night = storedGigDate(datetime, venue);
  if (!night || night === storedGigDate(now.toISOString(), venue)) return true;
  return now.getTime() - Date.parse(datetime) < NIGHT_HOURS * 3_600_000 && songsWerePlayed();
};

const startOf = (id: string | null) =>
  row<{ datetime: string }>('SELECT datetime FROM game_history WHERE id = ?', id)?.datetime;

/** Tonight's game, or null. One that is gone or belongs to another night is forgotten. */
export const currentGameHistoryId = (): string | null => {
  const id = storedGameId();
  if (!id) return null;
  const start = startOf(id);
  if (start && isOfTonight(start)) return id;
  // Phones may stay past midnight: the game they came to is still owed their number.
  if (!start || !currentDigitalGame) clearCurrentGame();
  return null;
};

/**
 * What has begun the round, if anything: from its first song or its first claimed card on, players need the cards they hold. A
 * round that was cut off can be resumed.
 */
export const roundBegunBy = (): 'song' | 'claim' | null => {
  if (songsWerePlayed()) return 'song';
  const id = storedGameId();
  const start = startOf(id);
  return start !== undefined && isOfTonight(start) && hasPaperClaims(id) ? 'claim' : null;
};

/** Records a new game of the playlist, which is the current one from now on. */
export const beginGame = (playlistId: string): string =>
  transaction(() => {
    const id = createGameHistoryRow(playlistId);
    setStoredGameId(id);
    return id;
  });

/** Tonight's game, recorded now if nothing needed it before. Null only while no playlist is loaded. */
export const ensureCurrentGame = (): string | null => {
  const current = currentGameHistoryId();
  if (current) return current;
  const loaded = row<{ id: string | null }>('SELECT current_playlist_id AS id FROM game_settings LIMIT 1');
  return loaded?.id ? beginGame(loaded.id) : null;
};

/** The game that Start Game plays: the one that players were counted for during the set-up, or a new one. */
export const startGame = (playlistId: string): { success: true; id: string } => ({
  success: true,
  id: currentGameHistoryId() ?? beginGame(playlistId),
});
