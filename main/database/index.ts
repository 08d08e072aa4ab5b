export {
  type ColumnValues,
  closeConnection,
  db,
  insertRow,
  inTransaction,
  row,
  rows,
  run,
  type SQLInputValue,
  transaction,
  updateRow,
} from './connection.ts';
export { untilNextWrite } from './kept.ts';
export { clearPhoneGame, finaliseCurrentGame, resetLateStarts } from './repairs.ts';
export { settingsRow } from './settings-row.ts';
export { dbPath, initDB, updateStructure } from './start.ts';
