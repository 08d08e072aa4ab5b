/*
 * Swaps the whole set-up for the one in an export, in an order that leaves the present data alone
 * until the host has agreed. The file is read in a thread and checked, the host answers for
 * version, deletion and logo, and then the safety copy and the replacement follow each other
 * without a pause. Afterwards the other parts of the program are told, and files that the new
 * set-up needs but the library lacks are shown and written to a report. Refusals, cancelling and
 * errors return as answers.
 */
import { writeFileSync } from 'node:fs';
import { resolve } from 'node:path';
import type { Failed } from '../../lib/common/answers.ts';
import { errorMessage } from '../../lib/common/error-message.ts';
import { IMPORT_BUSY_MESSAGE } from '../../lib/common/library/import.ts';
import type { ImportAnswer } from '../../lib/common/transfer/answers.ts';
import { fileExists } from '../../lib/files/file-exists.ts';
import { readLibrary } from '../../lib/library/read-library.ts';
import {
  type Configuration,
  isConfiguration,
  isRow,
  type Row,
  versionOf,
} from '../../lib/transfer/configuration-file.ts';
import { missingFilesReport } from '../../lib/transfer/missing-files-report.ts';
import { playerIdentityEnabled } from '../account/index.ts';
import { announce } from '../events.ts';
import { roundRefusal } from '../game/index.ts';
import { libraryDirectory, mediaImportRunning, missingVideos, settleImportedFolders } from '../library/index.ts';
import { applicationVersion, userDataPath } from '../shell/index.ts';
import type { HostDialogs } from './dialogs.ts';
import { confirmLogo } from './imported-logo.ts';
import { acceptVersion, EXPORT_FILTERS } from './questions.ts';
import { readInThread } from './read-in-thread.ts';
import { replaceData } from './replace-data.ts';
import { makeSafetyCopy } from './safety-copy.ts';

const NOT_A_CONFIGURATION =
  'This file is not a Tavelo Bingo configuration export. Use Import Playlist for single-playlist files.';

/**
 * Asked at the start and again just before the data are replaced. A running media import is named
 * first; otherwise the game part decides whether an import may happen now.
 */
const tooEarly = (): Failed | undefined =>
  mediaImportRunning() ? { success: false, error: IMPORT_BUSY_MESSAGE } : roundRefusal('import');

/**
 * The answer is the index of the button, so 0 means delete and import. Cancel is both the default
 * and the way out, so neither a hasty Enter nor closing the dialog deletes anything.
 */
const confirm = async (ask: HostDialogs['ask'], path: string, { metadata }: Configuration) =>
  (await ask({
    type: 'question',
    title: 'Import System Data',
    message:
      'This will DELETE all existing data (videos, playlists, settings, etc.) and import the new setup. A backup will be created. Continue?',
    detail: [
      `Importing from: ${path}`,
      `Required files: ${metadata.requiredFiles.length}`,
      `Exported from: ${versionOf(metadata) ?? 'Unknown'}`,
    ].join('\n'),
    buttons: ['Yes, Delete & Import', 'Cancel'],
    defaultId: 1,
    cancelId: 1,
  })) === 0;

/** Songs are looked for where they play, every other file at its path. */
const findMissingFiles = async (data: Configuration, library: string | null): Promise<string[]> => {
  // The list comes from the file, so entries that are not texts are dropped before they are used
  // as names.
  const required = data.metadata.requiredFiles.filter((file) => typeof file === 'string');
  // Without a library there is no folder to look in, and the answer is an empty list, not a list
  // of everything.
  if (!library || required.length === 0) return [];
  const songs = (data.videos ?? []) as Row[];
  // Demo songs are left out here, so their files fall among the others and are looked for by path.
  const songNames = new Set(songs.filter((song) => !song.is_demo).map((song) => song.filename));
  // For these, resolve takes a relative name from the library folder and leaves an absolute one as
  // it is: with the library /songs, logo.png becomes /songs/logo.png and /pictures/logo.png stays.
  const others = required.filter((file) => !songNames.has(file));
  const missing = new Set([
    ...(await missingVideos(
      library,
      required.filter((file) => songNames.has(file)),
    )),
    ...(await readLibrary('missingFiles', [library, others.map((name) => ({ name, path: resolve(library, name) }))])),
  ]);
  // Filtering the required list keeps the file's own order, whichever of the two searches found a
  // name missing.
  return required.filter((file) => missing.has(file));
};

/** The import has happened; a window that has gone since must not make it look failed. */
const tellMissingFiles = async (ask: HostDialogs['ask'], missing: readonly unknown[], library: string | null) => {
  try {
    await ask({
      type: 'warning',
      title: 'Missing Files',
      message: `${missing.length} files are missing from your library.`,
      detail: [
        'Missing files detected:',
        ...missing,
        '',
        `Copy these to: ${library}`,
        '',
        'Refresh the app after copying.',
      ].join('\n'),
      buttons: ['OK'],
    });
  } catch (error) {
    console.error('Could not show the missing files:', error);
  }
};

const writeReport = (backupPath: string, missing: readonly unknown[], library: string | null) => {
  try {
    const path = userDataPath(`missing-files-${Date.now()}.txt`);
    const importDate = new Date().toISOString();
    writeFileSync(
      path,
      missingFilesReport({ importDate, appVersion: applicationVersion, backupPath, missing, library }),
    );
    console.log(`Missing files TXT saved: ${path}`);
  } catch (error) {
    console.error('Could not write the missing-files report:', error);
  }
};

/** Replaces this computer's set-up with the one in a file the host picks. */
export const importConfiguration = async ({ chooseFile, ask }: HostDialogs): Promise<ImportAnswer> => {
  try {
    const refusal = tooEarly();
    if (refusal) return refusal;
    const path = await chooseFile({ title: 'Import Configuration', filters: EXPORT_FILTERS });
    if (!path) return { success: false, canceled: true };

    const read = await readInThread(path);
    if (!isConfiguration(read)) throw new Error(NOT_A_CONFIGURATION);
    const version = versionOf(read.metadata);
    if (!version) console.warn('No appVersion in export metadata; skipping check');
    // A file without a version skips this question. Otherwise a returned answer ends the import,
    // and nothing returned lets it go on.
    const declined = version && (await acceptVersion(ask, version, 'Schema or features might not match. Proceed?'));
    if (declined) return declined;
    if (!(await confirm(ask, path, read))) return { success: false, canceled: true };
    const data = await confirmLogo(ask, read);

    const { file_library_directory: folder } = isRow(data.general_settings) ? data.general_settings : {};
    const hasLibrary = typeof folder === 'string' && folder !== '' && (await fileExists(folder));
    // Songs may have been added, or a game started, while the host was reading. Until the data is replaced nothing may wait.
    const startedMeanwhile = tooEarly();
    if (startedMeanwhile) return startedMeanwhile;
    // If the copy fails, the error skips replaceData and the present data stay.
    const backupPath = makeSafetyCopy('backup');
    const { missing: missingTables, cardThemes } = replaceData(data, hasLibrary);
    announce('round-changed', 'new-round');
    announce('sounds-changed');
    announce('player-passes-switched', playerIdentityEnabled());
    if (missingTables.length) {
      console.warn(`Import: export carried no rows for ${missingTables.join(', ')} — those tables are now empty.`);
    }
    await settleImportedFolders();
    const library = libraryDirectory();
    const missingFiles = await findMissingFiles(data, library);

    if (missingFiles.length) await tellMissingFiles(ask, missingFiles, library);
    writeReport(backupPath, missingFiles, library);
    // One key is the metadata, which is no table: metadata and twelve tables make thirteen keys
    // and are reported as 12.
    const importedTables = Object.keys(data).length - 1;
    return { success: true, importedTables, missingFiles, missingTables, backupPath, cardThemes };
  } catch (error) {
    console.error('Import error:', error);
    return { success: false, error: errorMessage(error) };
  }
};
