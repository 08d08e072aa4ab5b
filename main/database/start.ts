import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import type { DatabaseSync } from 'node:sqlite';
import { errorMessage } from '../../lib/common/error-message.ts';
import { userDataPath } from '../shell/paths.ts';
import { addColumnIfMissing, additions } from './columns.ts';
import { closeConnection, openConnection, transaction } from './connection.ts';
import { DB_FILE_NAME } from './file.ts';
import {
  backfillVenueCodes,
  clearPhoneGame,
  finaliseCurrentGame,
  removeRowsWithoutSong,
  repairGameTotals,
  resetCardFonts,
  resetLateStarts,
  separateScreenTexts,
} from './repairs.ts';
import { fillDeviceId, seed } from './seeds.ts';

/** The full path of the run's database file. */
export let dbPath = '';

const statementsOf = (file: string) => readFileSync(join(import.meta.dirname, file), 'utf8');

/** There is no version number: each step looks at what is there and leaves it alone when its work is done. */
export const updateStructure = (db: DatabaseSync) => {
  db.exec(statementsOf('tables.sql'));
  for (const addition of additions) addColumnIfMissing(db, ...addition);
  db.exec(statementsOf('indexes.sql'));
};

const updateData = () => {
  // The history still gets the players of a phone game that a crash cut off.
  finaliseCurrentGame();
  clearPhoneGame();
  repairGameTotals();
  removeRowsWithoutSong();
  resetLateStarts();
  backfillVenueCodes();
  seed();
  separateScreenTexts();
  resetCardFonts();
  fillDeviceId();
};

/** Why there is no database to run on. */
export interface StartFailure {
  why: string;
  /** The file itself is not what it was: nothing but a backup helps. */
  isDamaged: boolean;
}

const DAMAGES = [11, 26];

const isDamage = (error: unknown) =>
  error instanceof Error && 'errcode' in error && DAMAGES.includes(Number(error.errcode) % 256);

/**
 * Opens the run's database file and brings one of any version up to date, in one transaction: a start that is cut off leaves
 * the file as it was. Answers why there is no database to run on, if there is none: without all its columns, the run would
 * lose what the host enters. A step that fails on the data keeps what the steps before it did, and the run goes on with that.
 */
export const initDB = (): StartFailure | undefined => {
  dbPath = userDataPath(DB_FILE_NAME);
  try {
    const db = openConnection(dbPath);
    transaction(() => {
      updateStructure(db);
      try {
        updateData();
      } catch (error) {
        if (isDamage(error)) throw error;
        console.error('DB init error:', error);
      }
    });
  } catch (error) {
    console.error('DB init error:', error);
    closeConnection();
    return { why: errorMessage(error), isDamaged: isDamage(error) };
  }
};
