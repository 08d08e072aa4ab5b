export {
  type ColumnValues,
  closeConnection,
  db,
  insertRow,
  row,
  rows,
  run,
  type SQLInputValue,
  transaction,
  updateRow,
} from './connection.ts';
export { deleteGameHistory } from './delete-games.ts';
export { createGameHistoryRow } from './game-history.ts';
export { registerDatabase } from './handlers.ts';
export { dbPath, initDB } from './start.ts';
