import type { DatabaseSync } from 'node:sqlite';
import { row, rows, type SQLInputValue } from '../database/index.ts';

let library: DatabaseSync | undefined;

/**
 * Makes the theme library's tables in the run's database, and its one row of marks. The marks stand in a table of their
 * own, since importing a configuration replaces the settings tables.
 */
export const init = (db: DatabaseSync) => {
  db.exec(`
    CREATE TABLE IF NOT EXISTS card_themes (
      id TEXT PRIMARY KEY,
      name TEXT NOT NULL,
      format_version INTEGER NOT NULL DEFAULT 1,
      json TEXT NOT NULL,
      created_at INTEGER NOT NULL,
      updated_at INTEGER NOT NULL
    );
    CREATE TABLE IF NOT EXISTS card_theme_images (
      theme_id TEXT NOT NULL,
      slot TEXT NOT NULL,
      mime TEXT NOT NULL,
      data BLOB NOT NULL,
      version TEXT,
      PRIMARY KEY (theme_id, slot)
    );
    CREATE TABLE IF NOT EXISTS card_theme_state (
      id INTEGER PRIMARY KEY CHECK (id = 1),
      default_print_id TEXT,
      active_digital_id TEXT,
      designer_themes_added INTEGER NOT NULL DEFAULT 0
    );
    INSERT OR IGNORE INTO card_theme_state (id) VALUES (1);
  `);
  library = db;
};

const needLibrary = () => {
  if (!library?.isOpen) throw new Error('the card theme library is not open');
};

export const themeRows = <Row>(sql: string, ...values: SQLInputValue[]): Row[] => {
  needLibrary();
  return rows<Row>(sql, ...values);
};

export const themeRow = <Row>(sql: string, ...values: SQLInputValue[]): Row | undefined => {
  needLibrary();
  return row<Row>(sql, ...values);
};
