/*
 * Connects the exports, imports, backups and restores of this folder to the channels that callers
 * use. Each request gets dialogs made from its caller, and both ways to restore are handed
 * relaunch as well.
 */
import { type AppWindow, handle, relaunch } from '../shell/index.ts';
import { backUpDatabase } from './backup.ts';
import { dialogsOf } from './dialogs.ts';
import { exportConfiguration } from './export-configuration.ts';
import { exportPlaylist } from './export-playlist.ts';
import { importConfiguration } from './import-configuration.ts';
import { importPlaylist } from './import-playlist.ts';
import { restoreDatabase } from './restore.ts';
import { removeUnfinishedCopies } from './unfinished-copies.ts';

/** For a start whose database is damaged; over the window that tells so. */
export const restoreAtStart = (window: AppWindow) => restoreDatabase(dialogsOf({ window }), relaunch);

export const registerTransfer = () => {
  // Runs before the channels are registered, so no operation started through them can have a copy
  // under way yet.
  removeUnfinishedCopies();
  handle('export-system-data', (caller) => exportConfiguration(dialogsOf(caller)));
  handle('import-system-data', (caller) => importConfiguration(dialogsOf(caller)));
  handle('backup-database', (caller) => backUpDatabase(dialogsOf(caller)));
  handle('restore-database', (caller) => restoreDatabase(dialogsOf(caller), relaunch));
  handle('export-playlist', (caller, id) => exportPlaylist(id, dialogsOf(caller)));
  handle('import-playlist', (caller) => importPlaylist(dialogsOf(caller)));
};
