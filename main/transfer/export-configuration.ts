/*
 * Turns the database into an archive that another computer can import, without holding up the main
 * process while it is written. The database is copied into a temporary folder, the host names a
 * target, and a worker thread fills the archive from that copy. Cancelling or failing comes back
 * as an answer, not as a thrown error.
 */
import { mkdtempDisposable } from 'node:fs/promises';
import { join } from 'node:path';
import { Worker } from 'node:worker_threads';
import { errorMessage } from '../../lib/common/error-message.ts';
import type { ExportAnswer } from '../../lib/common/transfer/answers.ts';
import { replaceFile } from '../../lib/files/replace-file.ts';
import { CONFIGURATION_SECTIONS, type Row } from '../../lib/transfer/configuration-file.ts';
import { rows } from '../database/index.ts';
import { applicationVersion, userDataPath } from '../shell/index.ts';
import type { WriterJob } from './configuration-writer.ts';
import { copyDatabase } from './copy-database.ts';
import type { HostDialogs } from './dialogs.ts';
import { ARCHIVE_FILTERS, today } from './questions.ts';

const writeInThread = (job: WriterJob) =>
  new Promise<number>((resolve, reject) => {
    const writer = new Worker(new URL('./configuration-writer.ts', import.meta.url), { workerData: job });
    writer.once('message', resolve);
    writer.once('error', reject);
    // A worker also exits after it has delivered its message, but by then the promise is settled
    // and this rejection does nothing. It counts when the thread ends without a message or an
    // error, which would otherwise leave the export waiting forever.
    writer.once('exit', () => reject(new Error('The export ended before it was complete.')));
  });

/**
 * Writes this computer's whole set-up to a file the host picks. The file holds the moment of the press: a snapshot is taken
 * before the dialog opens, and later changes do not reach it.
 */
export const exportConfiguration = async ({ chooseSaveFile }: HostDialogs): Promise<ExportAnswer> => {
  try {
    // Being declared with await using, the folder goes with its snapshot on every way out of the
    // block, cancelling included.
    await using folder = await mkdtempDisposable(userDataPath('exporting', 'export-'));
    const snapshot = join(folder.path, 'snapshot.db');
    const facts = {
      exportDate: new Date().toISOString(),
      appVersion: applicationVersion,
      schemaVersion: rows<Row>('PRAGMA schema_version'),
    };
    await copyDatabase(snapshot);

    const path = await chooseSaveFile({
      title: 'Export Configuration',
      defaultPath: `tavelo-bingo-export-${today()}.zip`,
      filters: ARCHIVE_FILTERS,
    });
    if (!path) return { success: false, canceled: true };

    await replaceFile(path, async (archive) => {
      const bytes = await writeInThread({ snapshot, archive, ...facts });
      console.log(`${bytes} total bytes`);
    });
    return { success: true, path, fileCount: Object.keys(CONFIGURATION_SECTIONS).length };
  } catch (error) {
    console.error('Export error:', error);
    return { success: false, error: errorMessage(error) };
  }
};
