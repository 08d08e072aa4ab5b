/** Runs one transfer on the database of the user-data folder and exits: `one-transfer.ts <operation> <path>`. */
import { initDB } from '../../main/database/index.ts';
import { backUpDatabase } from '../../main/transfer/backup.ts';
import type { HostDialogs } from '../../main/transfer/dialogs.ts';
import { exportConfiguration } from '../../main/transfer/export-configuration.ts';
import { exportPlaylist } from '../../main/transfer/export-playlist.ts';
import { importConfiguration } from '../../main/transfer/import-configuration.ts';
import { importPlaylist } from '../../main/transfer/import-playlist.ts';
import { restoreDatabase } from '../../main/transfer/restore.ts';
import { hostWho } from './host-dialogs.ts';

const succeed = () => process.exit(0);

const operations = {
  'export a configuration': exportConfiguration,
  'export a playlist': (host: HostDialogs) => exportPlaylist('playlist', host),
  'back up': backUpDatabase,
  'import a configuration': importConfiguration,
  'import a playlist': importPlaylist,
  restore: (host: HostDialogs) => restoreDatabase(host, succeed),
};

export type Operation = keyof typeof operations;

const [operation, path] = process.argv.slice(2) as [Operation, string];
console.log = () => {};
initDB();
process.stdout.write('ready');
const answer = await operations[operation](hostWho(path));
if (answer?.success) succeed();
process.exit(2);
