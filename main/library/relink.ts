/** Points songs at other files, as the host approved or chose. Nothing that a page sends is trusted. */
import { basename, dirname, join } from 'node:path';
import { errorMessage } from '../../lib/common/error-message.ts';
import type { Refused, RelinkAnswer, RepairEntry, RepairsAnswer } from '../../lib/common/library/repair.ts';
import { songPathText } from '../../lib/common/library/song.ts';
import { fileExists } from '../../lib/files/file-exists.ts';
import { cleanFolder, folderPath, MAX_DEPTH, relativeFolder, walkable } from '../../lib/library/folders.ts';
import { isFilledText, isPlainName } from '../../lib/library/plain-name.ts';
import { resetLateStarts, row, run, transaction } from '../database/index.ts';
import { ffprobePath, getVideoDurationInSeconds } from './media-prober.ts';
import { SongNames } from './song-names.ts';
import { libraryDirectory, libraryOnDisk, whyNoLibrary } from './song-paths.ts';

const NO_LIBRARY = 'Library path not set.';

/**
 * Refuses a name that is another song's; macOS and Windows open two names that differ only in case or in the form of an accent
 * as one file. A song that shares its name already, as a configuration can bring it, keeps it: else neither could ever follow
 * their file.
 */
const refuseTaken = (names: SongNames, filename: string, id: string, whose: string): Refused | undefined => {
  const songs = names.songsNamed(filename);
  const [other] = songs;
  if (!other || songs.some((song) => song.id === id)) return undefined;
  const { title, artist } = other;
  return { error: `${filename} is ${whose}: ${artist ? `${title} — ${artist}` : title}` };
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

/** The link rebuilt, or why the disk does not bear it out. */
const findLink = async (library: string, id: string, filename: string, folder: unknown): Promise<Link | Refused> => {
  const clean = cleanFolder(folder);
  if (!isPlainName(filename) || clean === null) return { error: 'Only files inside the library folder can be linked' };
  const isThere = await fileExists(join(folderPath(library, clean), filename));
  return isThere ? { id, filename, folder: clean } : { error: `${filename} is no longer in the library folder` };
};

/** A song whose file was found in the library is a song of the library from then on. */
const link = (names: SongNames, { id, filename, folder }: Link): Refused | undefined => {
  const taken = refuseTaken(names, filename, id, 'already used by another entry');
  if (taken) return taken;
  let changed = 0;
  names.give(filename, id, () => {
    changed = run('UPDATE videos SET filename = ?, folder = ?, is_demo = 0 WHERE id = ?', filename, folder, id);
  });
  return changed ? undefined : notFound(id);
};

/** The host may have thought for minutes, and mended the song elsewhere meanwhile. */
const changedSince = ({ id, filename, folder }: RepairEntry): Refused | undefined => {
  const song = row<{ filename: string; folder: string }>('SELECT filename, folder FROM videos WHERE id = ?', id);
  if (!song) return notFound(id);
  const isSame = song.filename === filename && song.folder === folder;
  return isSame ? undefined : { error: `This song plays ${songPathText(song.folder, song.filename)} by now` };
};

const findRepair = async (library: string, entry: RepairEntry): Promise<Link | Refused> => {
  const { id, newFilename, filename = '', newFolder } = entry ?? {};
  const wanted = newFilename ?? filename;
  return id && isFilledText(wanted) ? findLink(library, id, wanted, newFolder) : { error: 'Incomplete repair entry' };
};

/** Writes the repairs the host approved, those that still can be; the others are named with their reasons. */
export const applyVideoRepairs = (entries: readonly RepairEntry[]): Promise<RepairsAnswer> =>
  guarded('apply-video-repairs', async () => {
    if (!Array.isArray(entries) || entries.length === 0) return { applied: 0, failures: [] };
    const library = await libraryOnDisk();
    if (!library) return { error: whyNoLibrary(NO_LIBRARY) };
    const links = await Promise.all(entries.map((entry) => findRepair(library, entry)));
    return transaction(() => {
      const names = new SongNames();
      const failures: { id: string; reason: string }[] = [];
      entries.forEach((entry, index) => {
        const found = links[index] ?? notFound(entry.id);
        const refused = 'error' in found ? found : (changedSince(entry) ?? link(names, found));
        if (refused) failures.push({ id: entry?.id, reason: refused.error });
      });
      const applied = entries.length - failures.length;
      console.log(`Applied ${applied} repair(s), ${failures.length} rejected.`);
      return { applied, failures };
    });
  });

/** Points a song at the close match the host judged to be its file. */
export const applyVideoMatch = (id: string, filename: string, folder: string): Promise<RelinkAnswer> =>
  guarded('apply-video-match', async () => {
    const library = await libraryOnDisk();
    if (!library) return { error: whyNoLibrary(NO_LIBRARY) };
    if (!isFilledText(filename)) return { error: 'No file was chosen' };
    const found = await findLink(library, id, filename, folder);
    if ('error' in found) return found;
    return link(new SongNames(), found) ?? { success: true, filename, folder: found.folder };
  });

/** Gives a song its earlier file name back. That file is missing, so nothing is looked for on the disk. */
export const revertVideoMatch = (id: string, filename: string, folder: string): Promise<RelinkAnswer> =>
  guarded('revert-video-match', () => {
    if (!isFilledText(filename)) return { error: 'No original filename to restore' };
    if (!isPlainName(filename)) return { error: 'Original filename is not a plain filename' };
    const clean = cleanFolder(folder);
    if (clean === null) return { error: 'Original folder is not inside the library folder' };
    const taken = refuseTaken(new SongNames(), filename, id, 'now used by another entry');
    if (taken) return taken;
    if (!run('UPDATE videos SET filename = ?, folder = ? WHERE id = ?', filename, clean, id)) return notFound(id);
    console.log(`Reverted relink for ${id}: back to ${filename}`);
    return { success: true, filename, folder: clean };
  });

/** Points a song at the file the host picked, and reads the length anew. Answers the file's name. */
export const swapVideoFile = (id: string, path: string): Promise<string | Refused> =>
  guarded('swap-video-file', async () => {
    const filename = basename(path);
    const library = libraryDirectory();
    if (library && !(await fileExists(library))) return { error: whyNoLibrary(NO_LIBRARY) };
    const folder = relativeFolder(library, dirname(path));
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
    const taken = refuseTaken(new SongNames(), filename, id, 'already used by another song in your library');
    if (taken) return taken;
    const swapped = run(
      'UPDATE videos SET filename = ?, folder = ?, is_demo = 0, duration = coalesce(?, duration) WHERE id = ?',
      filename,
      folder,
      length,
      id,
    );
    // The other file may be shorter.
    resetLateStarts();
    return swapped ? filename : notFound(id);
  });
