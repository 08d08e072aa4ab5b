import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import type { DatabaseSync } from 'node:sqlite';
import { userDataPath } from '../shell/paths.ts';
import { addColumnIfMissing, additions } from './columns.ts';
import { openConnection, transaction } from './connection.ts';
import { DB_FILE_NAME } from './file.ts';
import {
  backfillVenueCodes,
  clearPhoneGame,
  finaliseCurrentGame,
  removeRowsWithoutSong,
  repairGameTotals,
  resetCardFonts,
  separateScreenTexts,
} from './repairs.ts';
import { fillDeviceId, seed } from './seeds.ts';

/** The full path of the run's database file. */
export let dbPath = '';

const statementsOf = (file: string) => readFileSync(join(import.meta.dirname, file), 'utf8');

/**
 * Brings a file of any version up to date. There is no version number: each step looks at what is there and leaves it
 * alone when its work is done. The structure comes first and whole, so that a step that fails on the data costs the run
 * no column.
 */
const migrate = (db: DatabaseSync) => {
  db.exec(statementsOf('tables.sql'));
  for (const addition of additions) addColumnIfMissing(db, ...addition);
  db.exec(statementsOf('indexes.sql'));

  // The history still gets the players of a phone game that a crash cut off.
  finaliseCurrentGame();
  clearPhoneGame();
  repairGameTotals();
  removeRowsWithoutSong();
  backfillVenueCodes();
  seed();
  separateScreenTexts();
  resetCardFonts();
  fillDeviceId();
};

/**
 * Opens the run's database file and brings it up to date. Everything lands in one transaction: a start that is cut off
 * leaves the file as it was. A step that fails keeps what the steps before it did, and the run goes on with that.
 */
export const initDB = () => {
  dbPath = userDataPath(DB_FILE_NAME);
  try {
    const db = openConnection(dbPath);
    transaction(() => {
      try {
        migrate(db);
      } catch (error) {
        console.error('DB init error:', error);
      }
    });
  } catch (error) {
    console.error('DB init error:', error);
  }
};
