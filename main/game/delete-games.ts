import type { Failed } from '../../lib/common/answers.ts';
import { errorMessage } from '../../lib/common/error-message.ts';
import type { GameDeletionCounts } from '../../lib/common/game/game-history.ts';
import { row, rows, run, transaction } from '../database/index.ts';
import { announce } from '../events.ts';
import { queueSync, withPassCode } from '../sync/index.ts';
import { clearCurrentGame, storedGameId } from './current-game.ts';

const OF_THE_GAMES = 'game_history_id IN (SELECT value FROM json_each(?1))';

const count = (what: string, liveRows: string, games: string) =>
  row<{ count: number }>(`SELECT count(${what}) AS count FROM ${liveRows} AND ${OF_THE_GAMES}`, games)?.count ?? 0;

const countRecords = (games: string) => ({
  attendance: count('*', 'attendance WHERE voided_at IS NULL', games),
  wins: count('*', 'wins WHERE voided_at IS NULL', games),
  cardClaims: count('*', 'paper_card_claims WHERE released_at IS NULL', games),
  players: count('DISTINCT pass_id', 'attendance WHERE voided_at IS NULL', games),
});

/**
 * The account server may hold copies of these records and cannot be told of a deletion, only of a row that says it is
 * void. So each is stamped, read back and queued while it still exists; the outbox keeps its own copy.
 */
const retract = (table: 'attendance' | 'wins', games: string, now: string) => {
  const voided = rows<{ id: string; pass_id: string | null }>(
    `UPDATE ${table} SET voided_at = ?2 WHERE voided_at IS NULL AND ${OF_THE_GAMES} RETURNING *`,
    games,
    now,
  );
  for (const record of voided) {
    const payload = withPassCode(record);
    // Also with Player Passes switched off: what was sent before would stay counted.
    if (payload) queueSync(table, record.id, payload, { force: true });
  }
};

const removeGames = (games: string) => {
  const now = new Date().toISOString();
  retract('attendance', games, now);
  retract('wins', games, now);
  for (const table of ['attendance', 'wins', 'paper_card_claims'])
    run(`DELETE FROM ${table} WHERE ${OF_THE_GAMES}`, games);
  run('DELETE FROM game_history WHERE id IN (SELECT value FROM json_each(?))', games);
};

/**
 * Removes games and the player records that hang off them; a preview only counts those. This is the one way games leave
 * the history, so whoever removes a playlist calls it first.
 */
export const deleteGameHistory = (ids: readonly string[], { preview = false } = {}): GameDeletionCounts | Failed => {
  try {
    const games = JSON.stringify(ids);
    const current = storedGameId();
    const includesCurrent = current !== null && ids.includes(current);
    const counts = countRecords(games);
    if (!preview) {
      transaction(() => {
        removeGames(games);
        if (includesCurrent) clearCurrentGame();
      });
      announce('round-changed', includesCurrent ? 'game-deleted' : undefined);
    }
    return { success: true, ...counts, includesCurrent };
  } catch (error) {
    console.error('Delete history error:', error);
    return { success: false, error: errorMessage(error) };
  }
};
