import { DatabaseSync } from 'node:sqlite';
import { rows, type SQLInputValue, updateStructure } from '../database/index.ts';

const ACCOUNT_TABLES = ['profiles', 'profile_edits', 'auth_tokens'];

/**
 * Puts the account of now into a copy of a backup. Who is signed in belongs to this computer and this day: the backup's own
 * tokens were spent long ago, and it may come from another host's laptop.
 */
export const keepAccount = (path: string) => {
  using copy = new DatabaseSync(path);
  copy.exec('BEGIN');
  updateStructure(copy);
  for (const table of ACCOUNT_TABLES) {
    copy.exec(`DELETE FROM ${table}`);
    for (const row of rows<Record<string, SQLInputValue>>(`SELECT * FROM ${table}`)) {
      const columns = Object.keys(row);
      const places = columns.map(() => '?');
      copy.prepare(`INSERT INTO ${table} (${columns}) VALUES (${places})`).run(...Object.values(row));
    }
  }
  copy.exec('COMMIT');
};
