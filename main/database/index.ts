export { closeConnection, db, row, rows, run, type SQLInputValue, transaction } from './connection.ts';
export { dbPath, initDB } from './start.ts';
