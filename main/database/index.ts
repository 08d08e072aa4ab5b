export { closeConnection, db, row, rows, run, type SQLInputValue, transaction } from './connection.ts';
export { deleteGameHistory } from './delete-games.ts';
export { createGameHistoryRow } from './game-history.ts';
export { registerDatabase } from './handlers.ts';
export { dbPath, initDB } from './start.ts';
