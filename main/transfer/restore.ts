import { existsSync, renameSync, rmSync } from 'node:fs';
import { backup, DatabaseSync } from 'node:sqlite';
import { setTimeout as delay } from 'node:timers/promises';
import type { Canceled, Failed } from '../../lib/common/answers.ts';
import { errorMessage } from '../../lib/common/error-message.ts';
import { sessionSettled } from '../account/index.ts';
import { closeConnection, db, dbPath, initDB } from '../database/index.ts';
import { roundRefusal } from '../game/index.ts';
import { BACKUP_FILTERS } from './backup.ts';
import type { HostDialogs } from './dialogs.ts';
import { keepAccount } from './keep-account.ts';
import { makeSafetyCopy } from './safety-copy.ts';

const SESSION_AT_MOST_MS = 4000;

/** What SQLite leaves beside a file that was not closed. */
const REMAINS = ['-journal', '-wal', '-shm'];

const findFault = (work: () => void): Failed | undefined => {
  try {
    work();
  } catch (error) {
    return { success: false, error: `Not a valid Tavelo Bingo backup: ${errorMessage(error)}` };
  }
};

const checkTables = (path: string) => {
  using picked = new DatabaseSync(path, { readOnly: true });
  const known = picked.prepare(
    "SELECT 1 FROM sqlite_schema WHERE type = 'table' AND name IN ('playlists', 'game_settings')",
  );
  if (!known.get()) throw new Error('missing Tavelo Bingo tables');
};

const checkCopy = (path: string) => {
  using copy = new DatabaseSync(path);
  const finding = copy.prepare('PRAGMA integrity_check(1)').get()?.integrity_check;
  if (finding !== 'ok') throw new Error(String(finding));
  // They would go on running in the application, with every write: deleting playlists when a genre is added.
  const foreign = copy.prepare("SELECT type, name FROM sqlite_schema WHERE type IN ('trigger', 'view')").all();
  for (const { type, name } of foreign) copy.exec(`DROP ${type} IF EXISTS "${String(name).replaceAll('"', '""')}"`);
  // Another program may have left the backup with a journal that keeps new rows out of the file, and of copies of it.
  copy.exec('PRAGMA journal_mode = DELETE');
};

/** A copy that was cut off has its journal beside it, which must never meet another copy. */
const discard = (copy: string) => {
  for (const file of [copy, `${copy}-journal`]) rmSync(file, { force: true });
};

const copyBackup = async (path: string, copy: string) => {
  using picked = new DatabaseSync(path, { readOnly: true });
  discard(copy);
  await backup(picked, copy);
};

/** Of a database that cannot be opened nothing is lost, and its file is kept all the same. */
const mayReplace = async (ask: HostDialogs['ask'], path: string) =>
  !db ||
  (await ask({
    type: 'warning',
    title: 'Restore Backup',
    message: 'Restoring will REPLACE all current data with the contents of this backup.',
    detail: `Restoring from: ${path}\n\nA safety copy of your current data is saved first, and the app restarts to finish.`,
    buttons: ['Restore & Restart', 'Cancel'],
    defaultId: 1,
    cancelId: 1,
  })) === 0;

/**
 * Puts a backup in place of the run's database and starts the application anew. The backup is copied next to the live file
 * and checked there, so that taking its place is one step: until then nothing has changed, and afterwards everything has.
 * `restart` ends this run and starts the next one.
 */
export const restoreDatabase = async (
  { chooseFile, ask }: HostDialogs,
  restart: () => void | Promise<void>,
): Promise<Canceled | Failed | undefined> => {
  const copy = `${dbPath}.restoring`;
  try {
    const tooEarly = db && roundRefusal('restore the backup');
    if (tooEarly) return tooEarly;

    const path = await chooseFile({ title: 'Restore Backup', filters: BACKUP_FILTERS });
    if (!path) return { success: false, canceled: true };
    const foreign = findFault(() => checkTables(path));
    if (foreign) return foreign;

    if (!(await mayReplace(ask, path))) return { success: false, canceled: true };

    await copyBackup(path, copy);
    const damaged = findFault(() => checkCopy(copy));
    if (damaged) return damaged;
    // A session that is being renewed is worth a moment.
    await Promise.race([sessionSettled(), delay(SESSION_AT_MOST_MS)]);
    const startedMeanwhile = db && roundRefusal('restore the backup');
    if (startedMeanwhile) return startedMeanwhile;

    // From here on nothing waits, so that no write falls between the safety copy and the end of this run.
    if (db) keepAccount(copy);
    const kept = makeSafetyCopy('prerestore');
    closeConnection();
    // What a crash left half written would be undone in the restored file.
    for (const rest of REMAINS) if (existsSync(`${dbPath}${rest}`)) renameSync(`${dbPath}${rest}`, `${kept}${rest}`);
    renameSync(copy, dbPath);
    await restart();
  } catch (error) {
    console.error('Restore error:', error);
    if (!db) initDB();
    return { success: false, error: errorMessage(error) };
  } finally {
    discard(copy);
  }
};
