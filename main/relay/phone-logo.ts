import type { DatabaseSync } from 'node:sqlite';

/**
 * Makes the table of the phone logo, the small copy of the card logo that phones are shown. Its one row names the file
 * the copy was made from, so that an unchanged logo is made small once.
 */
export const init = (db: DatabaseSync) =>
  db.exec(`
    CREATE TABLE IF NOT EXISTS phone_logo (
      id INTEGER PRIMARY KEY CHECK (id = 1),
      source_key TEXT,
      webp BLOB
    );
    INSERT OR IGNORE INTO phone_logo (id) VALUES (1);
  `);
