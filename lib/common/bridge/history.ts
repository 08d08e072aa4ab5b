import type { Failed, SavedAnswer } from '../answers.ts';
import type { GameDeletionCounts, GameHistoryEntry, HistoryUpdateAnswer } from '../game/game-history.ts';
import { as, request } from './define.ts';

/** The games that were played. */
export const history = {
  list: request('get-game-history', as<() => GameHistoryEntry[]>()),
  get: request('get-game-history-entry', as<(id: string) => GameHistoryEntry | undefined>()),
  updateEntry: request(
    'update-game-history-entry',
    as<(id: string, updates: Readonly<Record<string, unknown>>) => HistoryUpdateAnswer>(),
  ),
  deleteEntries: request(
    'delete-game-history-entries',
    as<(ids: readonly string[], options?: { preview?: boolean }) => GameDeletionCounts | Failed>(),
  ),
  export: request(
    'export-game-history',
    as<(choice: { selectedIds?: readonly string[]; isAll?: boolean }) => SavedAnswer>(),
  ),
};
