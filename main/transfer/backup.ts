import { rmSync, statSync } from 'node:fs';
import { writeFile } from 'node:fs/promises';
import type { SavedAnswer } from '../../lib/common/answers.ts';
import { errorMessage } from '../../lib/common/error-message.ts';
import { replaceFile } from '../../lib/files/replace-file.ts';
import { dbPath } from '../database/index.ts';
import type { FileFilter } from '../shell/index.ts';
import { copyDatabase } from './copy-database.ts';
import type { HostDialogs } from './dialogs.ts';
import { today } from './questions.ts';

export const BACKUP_FILTERS: readonly FileFilter[] = [{ name: 'Tavelo Bingo Backup', extensions: ['db'] }];

const writeBackup = (path: string) =>
  replaceFile(path, async (unfinished) => {
    // Otherwise a place that cannot be written to is reported as a database that cannot be opened.
    await writeFile(unfinished, '');
    try {
      await copyDatabase(unfinished);
    } finally {
      // A full disk leaves the unfinished copy's journal behind.
      rmSync(`${unfinished}-journal`, { force: true });
    }
  });

/** Whether a path leads to the run's own database, however it is spelled or linked. */
const isLiveFile = (path: string) => {
  const [chosen, live] = [path, dbPath].map((file) => statSync(file, { bigint: true, throwIfNoEntry: false }));
  return chosen !== undefined && chosen.ino === live?.ino && chosen.dev === live.dev;
};

export const backUpDatabase = async ({ chooseSaveFile }: HostDialogs): Promise<SavedAnswer> => {
  try {
    const path = await chooseSaveFile({
      title: 'Save Backup',
      defaultPath: `tavelo-bingo-backup-${today()}.db`,
      filters: BACKUP_FILTERS,
    });
    if (!path) return { success: false, canceled: true };
    if (isLiveFile(path)) {
      return { success: false, error: 'Choose a location other than the live database file.' };
    }
    await writeBackup(path);
    return { success: true, path };
  } catch (error) {
    console.error('Backup error:', error);
    return { success: false, error: errorMessage(error) };
  }
};
