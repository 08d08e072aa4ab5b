import { join } from 'node:path';
import { errorMessage } from '../../lib/common/error-message.ts';
import type { AddMediaAnswer, MediaToAdd, NoLibraryList } from '../../lib/common/library/import.ts';
import { readLibrary } from '../../lib/library/read-library.ts';
import { noteMilestone } from '../account/index.ts';
import { rows } from '../database/index.ts';
import type { PushTarget } from '../shell/index.ts';
import { ImportRun, oneMediaImport } from './import-run.ts';
import { libraryDirectory, libraryOnDisk, whyNoLibrary } from './song-paths.ts';

/** Demo Night's songs are left out: a host's own copy of one is offered as new, and then takes its place. */
export const librarySongNames = (): string[] =>
  rows<{ filename: string }>('SELECT filename FROM videos WHERE is_demo = 0').map(({ filename }) => filename);

/** A folder that was chosen and is not there now is named; without one the host is led to Settings. */
export const noLibraryList = (): NoLibraryList =>
  libraryDirectory()
    ? { success: false, reason: 'error', message: whyNoLibrary('') }
    : { success: false, reason: 'no-library' };

/** The files lying loose in the media library folder. */
export const listMediaToAdd = async (): Promise<MediaToAdd> => {
  try {
    const libraryDir = await libraryOnDisk();
    if (!libraryDir) return noLibraryList();
    const files = await readLibrary('mediaToAdd', [libraryDir, librarySongNames()]);
    return { success: true, libraryDir, files: files.map((file) => ({ ...file, path: join(libraryDir, file.name) })) };
  } catch (error) {
    console.error('list-media-to-add error:', error);
    return { success: false, reason: 'error', message: errorMessage(error) };
  }
};

/** Makes songs of the picked files, where they lie. */
export const addMedia = (paths: readonly string[], page: PushTarget): Promise<AddMediaAnswer> =>
  oneMediaImport(async () => {
    const library = libraryDirectory();
    using run = new ImportRun(library, await readLibrary('placeFiles', [paths, library]), page);
    while (await run.next());

    const { counts } = run;
    console.log(
      `Add videos completed - Added: ${counts.added}, Duplicates: ${counts.duplicates}, Unreadable: ${counts.unreadable}, ` +
        `Errored: ${counts.errored}, Needs artist: ${counts.needsArtist}`,
    );
    if (counts.added) noteMilestone('media_imported', { count: counts.added });
    return counts;
  });
