/*
 * Answers the pages' requests about the game history, mostly by handing them straight to the
 * function that does the work.
 */
import type { GameDeletionCounts } from '../../lib/common/game/game-history.ts';
import { chooseSaveFile, handle } from '../shell/index.ts';
import { backfillHistoryVenues } from './backfill-venues.ts';
import { startGame } from './current-game.ts';
import { deleteGameHistory } from './delete-games.ts';
import { exportHistory } from './export-history.ts';
import { getGame, listGames, updateGame } from './game-history.ts';

const NO_GAMES: GameDeletionCounts = { success: true, attendance: 0, wins: 0, cardClaims: 0, players: 0 };

export const registerHistory = () => {
  // This does not always add a row: a game already recorded tonight is joined, and its id is
  // returned.
  handle('record-game-history', (_caller, playlistId) => startGame(playlistId));
  handle('get-game-history', listGames);
  handle('get-game-history-entry', (_caller, id) => getGame(id));
  handle('update-game-history-entry', (_caller, id, updates) => updateGame(id, updates));
  // A missing or empty list stops here, so no transaction runs and no `round-changed` is
  // announced.
  handle('delete-game-history-entries', (_caller, ids, options) =>
    ids?.length ? deleteGameHistory(ids, options) : NO_GAMES,
  );
  handle('backfill-history-venues', (_caller, options) => backfillHistoryVenues(options));
  // The save dialog is given the window that asked for the export.
  handle('export-game-history', ({ window }, choice) =>
    exportHistory(choice, (chooser) => chooseSaveFile(window, chooser)),
  );
};
