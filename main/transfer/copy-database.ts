import { backup } from 'node:sqlite';
import { db } from '../database/index.ts';

/** SQLite turns a copy away, naming no error, when its first step falls into a transaction. */
const cameAtABadMoment = (error: unknown) => error instanceof Error && 'errcode' in error && error.errcode === 0;

/** Copies everything the application stores to a new file, while it goes on using the database. */
export const copyDatabase = async (path: string, attempts = 10): Promise<void> => {
  if (!db) throw new Error('The database is not open');
  try {
    await backup(db, path);
  } catch (error) {
    if (attempts === 1 || !cameAtABadMoment(error)) throw error;
    // That transaction is over by now.
    await copyDatabase(path, attempts - 1);
  }
};
