/** What becomes of a game's records when the host corrects the game itself, or deletes it. */
import type { GameDeletionCounts } from '../../lib/common/game/game-history.ts';
import { row, rows, run, transaction, updateRow } from '../database/index.ts';
import { announce } from '../events.ts';
import { queueSync } from '../sync/index.ts';
import { type PlayedGame, stampOf } from './played-game.ts';
import { type Participation, participationWritten, withPassCode } from './records.ts';

type GameRecords = Omit<GameDeletionCounts, 'success' | 'includesCurrent'>;

const OF_THE_GAMES = 'game_history_id IN (SELECT value FROM json_each(?1))';

/** What hangs off these games, for the host who is about to delete them. */
export const countGameRecords = (gameIds: readonly string[]): GameRecords =>
  row<GameRecords>(
    `SELECT
       (SELECT count(*) FROM attendance WHERE voided_at IS NULL AND ${OF_THE_GAMES}) AS attendance,
       (SELECT count(*) FROM wins WHERE voided_at IS NULL AND ${OF_THE_GAMES}) AS wins,
       (SELECT count(*) FROM paper_card_claims WHERE released_at IS NULL AND ${OF_THE_GAMES}) AS cardClaims,
       (SELECT count(DISTINCT pass_id) FROM attendance WHERE voided_at IS NULL AND ${OF_THE_GAMES}) AS players`,
    JSON.stringify(gameIds),
  ) as GameRecords;

const TABLES = ['attendance', 'wins'] as const;

/**
 * Deletes everything that hangs off these games. The account server may hold copies and cannot be told of a deletion, only
 * of a row that says it is void: so each is stamped, read back and queued while it still exists.
 */
export const removeGameRecords = (gameIds: readonly string[]) => {
  const games = JSON.stringify(gameIds);
  const now = new Date().toISOString();
  const passes = new Set<string | null>();
  transaction(() => {
    for (const table of TABLES) {
      const voided = rows<Participation>(
        `UPDATE ${table} SET voided_at = ?2 WHERE voided_at IS NULL AND ${OF_THE_GAMES} RETURNING *`,
        games,
        now,
      );
      for (const record of voided) {
        // Also with Player Passes switched off: what was sent before would stay counted.
        queueSync(table, record.id, withPassCode(record), { force: true });
        passes.add(record.pass_id);
      }
      run(`DELETE FROM ${table} WHERE ${OF_THE_GAMES}`, games);
    }
    run(`DELETE FROM paper_card_claims WHERE ${OF_THE_GAMES}`, games);
  });
  for (const pass of passes) announce('participation-changed', pass);
};

/** Moves a game's records to the venue that it has now, whose hours decide anew to which night they belong. */
export const moveGameRecords = (game: PlayedGame) =>
  transaction(() => {
    const { venue_id, venue_name, gig_date } = stampOf(game);
    for (const table of TABLES) {
      const records = rows<Participation>(`SELECT id, pass_id FROM ${table} WHERE game_history_id = ?`, game.id);
      for (const record of records) {
        updateRow(table, record.id, {
          venue_id,
          venue_name,
          gig_date,
          ...(table === 'attendance' && { venue_code: game.venue.code }),
        });
        participationWritten(table, record.id, record.pass_id);
      }
    }
  });
