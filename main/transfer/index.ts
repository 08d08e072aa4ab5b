import { handle } from '../shell/index.ts';
import { dialogsOf } from './dialogs.ts';
import { exportConfiguration } from './export-configuration.ts';
import { exportPlaylist } from './export-playlist.ts';
import { importConfiguration } from './import-configuration.ts';
import { importPlaylist } from './import-playlist.ts';

export const registerTransfer = () => {
  handle('export-system-data', (caller) => exportConfiguration(dialogsOf(caller)));
  handle('import-system-data', (caller) => importConfiguration(dialogsOf(caller)));
  handle('export-playlist', (caller, id) => exportPlaylist(id, dialogsOf(caller)));
  handle('import-playlist', (caller) => importPlaylist(dialogsOf(caller)));
};
