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
export { finaliseCurrentGame } from './repairs.ts';
export { settingsRow } from './settings-row.ts';
export { dbPath, initDB } from './start.ts';
