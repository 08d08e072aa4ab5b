import { errorMessage } from '../../lib/common/error-message.ts';
import type { CheckProgress, Refused, RepairPlan } from '../../lib/common/library/repair.ts';
import { readLibrary } from '../../lib/library/read-library.ts';
import { findMoved, type LibrarySong } from '../../lib/library/repair-plan.ts';
import { rows, run, transaction } from '../database/index.ts';
import { libraryOnDisk } from './song-paths.ts';

const librarySongs = (): LibrarySong[] =>
  rows<LibrarySong>('SELECT id, title, artist, filename, folder FROM videos WHERE is_demo = 0 ORDER BY rowid');

const logPlan = ({ healed, missing, systemic }: RepairPlan) => {
  const named = (folder: string) => folder || '(library folder)';
  for (const { title, folder, filename, newFolder, newFilename, reason, score } of healed) {
    console.log(
      score === 1
        ? `Relinked "${title}": ${named(folder)} -> ${named(newFolder)} (moved)`
        : `Relinked "${title}": ${filename} -> ${newFilename} (${reason})`,
    );
  }
  if (systemic) console.warn(`${missing.length} broken rows — skipping match, likely a moved library folder.`);
};

/** Finds songs whose files were renamed or moved, and their files, for the host to approve: nothing is written. */
export const repairMissingVideoFiles = async ({
  restrictToIds,
  onProgress,
}: {
  restrictToIds?: readonly string[];
  onProgress?: (progress: CheckProgress) => void;
} = {}): Promise<RepairPlan | Refused> => {
  try {
    const library = libraryOnDisk();
    if (!library) return { error: 'Library path not set. Please select a library directory first.' };
    const plan = await readLibrary(
      'planRepair',
      [{ songs: librarySongs(), library, wanted: restrictToIds }],
      onProgress,
    );
    logPlan(plan);
    return plan;
  } catch (error) {
    console.error('Check video files error:', error);
    return { error: errorMessage(error) };
  }
};

/** Writes the folders alone: imports and export lists know a song by its file name as it is stored. */
const moveSongs = (moved: ReturnType<typeof findMoved>): number =>
  transaction(() => {
    let settled = 0;
    for (const { id, filename, folder, newFolder } of moved) {
      settled += run(
        'UPDATE videos SET folder = ? WHERE id = ? AND filename = ? AND folder = ?',
        newFolder,
        id,
        filename,
        folder,
      );
    }
    return settled;
  });

/** Points songs at the files of exactly their names, wherever in the library they lie. Answers how many it settled. */
export const settleImportedFolders = (): number => {
  const library = libraryOnDisk();
  return library ? moveSongs(findMoved(librarySongs(), library)) : 0;
};

/** The same beside the core, for a new media library folder. */
export const settleNewLibraryFolder = async () => {
  try {
    const library = libraryOnDisk();
    const settled = library ? moveSongs(await readLibrary('findMoved', [librarySongs(), library])) : 0;
    if (settled) console.log(`Media library folder changed: ${settled} song(s) found in another folder and linked.`);
  } catch (error) {
    console.error('Settling song folders after a library folder change failed:', error);
  }
};
