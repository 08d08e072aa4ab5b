import './user-data.ts';

import { rmSync } from 'node:fs';
import { closeConnection, dbPath, initDB } from '../../main/database/index.ts';
import { userDataFolder } from '../../main/shell/paths.ts';
import { testFolder } from './user-data.ts';

// Windows cannot remove the folder while the file in it is open.
process.prependListener('exit', closeConnection);

/**
 * Starts the test with a new database, as the first start on a new computer leaves it. The application's own functions
 * work on it from then on; `beforeEach(openTestDatabase)` gives every test its own.
 */
export const openTestDatabase = () => {
  if (userDataFolder !== testFolder) throw new Error('Import test/support before anything of main/');
  closeConnection();
  if (dbPath) rmSync(dbPath, { force: true });
  startQuietly();
};

/** Runs the start on whatever file is there; anything it reports as a failure fails the test. */
export const startQuietly = () => {
  const { log, error } = console;
  const failures: unknown[] = [];
  console.log = () => {};
  console.error = (...values) => failures.push(...values);
  try {
    initDB();
  } finally {
    Object.assign(console, { log, error });
  }
  if (failures.length) throw new AggregateError(failures, `The database did not start: ${failures.join(' ')}`);
};
