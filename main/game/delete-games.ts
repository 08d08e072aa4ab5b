import type { Failed } from '../../lib/common/answers.ts';
import { errorMessage } from '../../lib/common/error-message.ts';
import type { GameDeletionCounts } from '../../lib/common/game/game-history.ts';
import { run, transaction } from '../database/index.ts';
import { announce } from '../events.ts';
import { countGameRecords, removeGameRecords } from '../participation/index.ts';
import { clearCurrentGame, storedGameId } from './current-game.ts';

/**
 * Removes games and the player records that hang off them; a preview only counts those. This is the one way games leave
 * the history, so whoever removes a playlist calls it first.
 */
export const deleteGameHistory = (ids: readonly string[], { preview = false } = {}): GameDeletionCounts | Failed => {
  try {
    const current = storedGameId();
    const includesCurrent = current !== null && ids.includes(current);
    const counts = countGameRecords(ids);
    if (!preview) {
      transaction(() => {
        removeGameRecords(ids);
        run('DELETE FROM game_history WHERE id IN (SELECT value FROM json_each(?))', JSON.stringify(ids));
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
