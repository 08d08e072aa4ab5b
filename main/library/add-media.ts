import { dirname, join } from 'node:path';
import { errorMessage } from '../../lib/common/error-message.ts';
import type { AddMediaAnswer, MediaToAdd } from '../../lib/common/library/import.ts';
import { relativeFolder, walkable } from '../../lib/library/folders.ts';
import { readLibrary } from '../../lib/library/read-library.ts';
import { noteMilestone } from '../account/index.ts';
import { rows } from '../database/index.ts';
import type { PushTarget } from '../shell/index.ts';
import { type FileToImport, ImportRun, oneMediaImport } from './import-run.ts';
import { libraryDirectory, libraryOnDisk } from './song-paths.ts';

/** Demo Night's songs are left out: a host's own copy of one is offered as new, and then takes its place. */
export const librarySongNames = (): string[] =>
  rows<{ filename: string }>('SELECT filename FROM videos WHERE is_demo = 0').map(({ filename }) => filename);

/** The files lying loose in the media library folder. */
export const listMediaToAdd = async (): Promise<MediaToAdd> => {
  try {
    const libraryDir = libraryOnDisk();
    if (!libraryDir) return { success: false, reason: 'no-library' };
    const files = await readLibrary('mediaToAdd', [libraryDir, librarySongNames()]);
    return { success: true, libraryDir, files: files.map((file) => ({ ...file, path: join(libraryDir, file.name) })) };
  } catch (error) {
    console.error('list-media-to-add error:', error);
    return { success: false, reason: 'error', message: errorMessage(error) };
  }
};

/** Places each path in the library. The paths come from a page, and from a list that may be old. */
const placeFiles = (paths: readonly unknown[], library: string | null): FileToImport[] => {
  const folders = new Map<string, string | null>();
  const folderOf = (path: string) => {
    const parent = dirname(path);
    if (!folders.has(parent)) folders.set(parent, relativeFolder(library, parent));
    return folders.get(parent) ?? null;
  };
  return paths.map((path) => {
    if (typeof path !== 'string') return { path: '', folder: null };
    const folder = folderOf(path);
    return { path, folder, unreachable: folder !== null && !walkable(folder) };
  });
};

/** Makes songs of the picked files, where they lie. */
export const addMedia = (paths: readonly string[], page: PushTarget): Promise<AddMediaAnswer> =>
  oneMediaImport(async () => {
    const library = libraryDirectory();
    using run = new ImportRun(library, placeFiles(paths, library), page);
    while (await run.next());

    const { counts } = run;
    console.log(
      `Add videos completed - Added: ${counts.added}, Duplicates: ${counts.duplicates}, Unreadable: ${counts.unreadable}, ` +
        `Errored: ${counts.errored}, Needs artist: ${counts.needsArtist}`,
    );
    if (counts.added) noteMilestone('media_imported', { count: counts.added });
    return counts;
  });
