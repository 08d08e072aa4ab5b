/** Points songs at other files, as the host approved or chose. Nothing that a page sends is trusted. */
import { basename, dirname } from 'node:path';
import { errorMessage } from '../../lib/common/error-message.ts';
import type { Refused, RelinkAnswer, RepairEntry, RepairsAnswer } from '../../lib/common/library/repair.ts';
import { songPathText } from '../../lib/common/library/song.ts';
import { cleanFolder, MAX_DEPTH, relativeFolder, walkable } from '../../lib/library/folders.ts';
import { isFilledText, isPlainName } from '../../lib/library/plain-name.ts';
import { row, rows, run, transaction } from '../database/index.ts';
import { ffprobePath, getVideoDurationInSeconds } from './media-prober.ts';
import { libraryDirectory, libraryFileExists } from './song-paths.ts';

const NO_LIBRARY = 'Library path not set.';

/**
 * Whether the name is another song's; macOS and Windows open two names that differ only in case as one file. A song that
 * shares its name already, as a library file can bring it, keeps it: else neither could ever follow their file.
 */
const isTaken = (filename: string, id: string): boolean => {
  const songs = rows<{ id: string }>('SELECT id FROM videos WHERE lower(filename) = lower(?)', filename);
  return songs.length > 0 && !songs.some((song) => song.id === id);
};

const notFound = (id: string): Refused => ({ error: `No video found with id ${id}` });

/** A request never fails its page: whatever goes wrong is answered. */
const guarded = async <Answer>(name: string, work: () => Answer | Promise<Answer>): Promise<Answer | Refused> => {
  try {
    return await work();
  } catch (error) {
    console.error(`${name} error:`, error);
    return { error: errorMessage(error) };
  }
};

interface Link {
  id: string;
  filename: string;
  folder: string;
}

/** The link rebuilt, or why it can't be made. */
const checkLink = (library: string, id: string, filename: string, folder: unknown): Link | Refused => {
  const clean = cleanFolder(folder);
  if (!isPlainName(filename) || clean === null) return { error: 'Only files inside the library folder can be linked' };
  if (!libraryFileExists(library, clean, filename)) return { error: `${filename} is no longer in the library folder` };
  if (isTaken(filename, id)) return { error: `${filename} is already used by another entry` };
  return { id, filename, folder: clean };
};

/** A song whose file was found in the library is a song of the library from then on. */
const link = ({ id, filename, folder }: Link): number =>
  run('UPDATE videos SET filename = ?, folder = ?, is_demo = 0 WHERE id = ?', filename, folder, id);

/** The host may have thought for minutes, and mended the song elsewhere meanwhile. */
const changedSince = ({ id, filename, folder }: RepairEntry): Refused | undefined => {
  const song = row<{ filename: string; folder: string }>('SELECT filename, folder FROM videos WHERE id = ?', id);
  if (!song) return notFound(id);
  const isSame = song.filename === filename && song.folder === folder;
  return isSame ? undefined : { error: `This song plays ${songPathText(song.folder, song.filename)} by now` };
};

/** Writes the repairs the host approved, those that still can be; the others are named with their reasons. */
export const applyVideoRepairs = (entries: readonly RepairEntry[]): Promise<RepairsAnswer> =>
  guarded('apply-video-repairs', () => {
    if (!Array.isArray(entries) || entries.length === 0) return { applied: 0, failures: [] };
    const library = libraryDirectory();
    if (!library) return { error: NO_LIBRARY };
    return transaction(() => {
      let applied = 0;
      const failures: { id: string; reason: string }[] = [];
      for (const entry of entries) {
        const { id, newFilename, filename = '', newFolder } = entry ?? {};
        const wanted = newFilename ?? filename;
        const checked =
          id && isFilledText(wanted)
            ? (changedSince(entry) ?? checkLink(library, id, wanted, newFolder))
            : { error: 'Incomplete repair entry' };
        if ('error' in checked) failures.push({ id, reason: checked.error });
        else applied += link(checked);
      }
      console.log(`Applied ${applied} repair(s), ${failures.length} rejected.`);
      return { applied, failures };
    });
  });

/** Points a song at the close match the host judged to be its file. */
export const applyVideoMatch = (id: string, filename: string, folder: string): Promise<RelinkAnswer> =>
  guarded('apply-video-match', () => {
    const library = libraryDirectory();
    if (!library) return { error: NO_LIBRARY };
    if (!isFilledText(filename)) return { error: 'No file was chosen' };
    const checked = checkLink(library, id, filename, folder);
    if ('error' in checked) return checked;
    return link(checked) ? { success: true, filename, folder: checked.folder } : notFound(id);
  });

/** Gives a song its earlier file name back. That file is missing, so nothing is looked for on the disk. */
export const revertVideoMatch = (id: string, filename: string, folder: string): Promise<RelinkAnswer> =>
  guarded('revert-video-match', () => {
    if (!isFilledText(filename)) return { error: 'No original filename to restore' };
    if (!isPlainName(filename)) return { error: 'Original filename is not a plain filename' };
    const clean = cleanFolder(folder);
    if (clean === null) return { error: 'Original folder is not inside the library folder' };
    if (isTaken(filename, id)) return { error: `${filename} is now used by another entry` };
    if (!run('UPDATE videos SET filename = ?, folder = ? WHERE id = ?', filename, clean, id)) return notFound(id);
    console.log(`Reverted relink for ${id}: back to ${filename}`);
    return { success: true, filename, folder: clean };
  });

/** Points a song at the file the host picked, and reads the length anew. Answers the file's name. */
export const swapVideoFile = (id: string, path: string): Promise<string | Refused> =>
  guarded('swap-video-file', async () => {
    const filename = basename(path);
    const folder = relativeFolder(libraryDirectory(), dirname(path));
    if (folder === null) {
      return { error: 'Choose a file inside your media library folder (Settings → Media library folder).' };
    }
    if (!walkable(folder)) {
      return {
        error: `That file is too deep inside your media library folder, or in a hidden folder. A song can be up to ${MAX_DEPTH} folders below it.`,
      };
    }
    const length = await getVideoDurationInSeconds(path, ffprobePath).catch((error) => {
      console.error(`Failed to get duration for ${filename}: ${errorMessage(error)}`);
      return null;
    });
    if (isTaken(filename, id)) return { error: `${filename} is already used by another song in your library` };
    const swapped = run(
      'UPDATE videos SET filename = ?, folder = ?, is_demo = 0, duration = coalesce(?, duration) WHERE id = ?',
      filename,
      folder,
      length,
      id,
    );
    return swapped ? filename : notFound(id);
  });
