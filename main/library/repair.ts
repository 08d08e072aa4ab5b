import { errorMessage } from '../../lib/common/error-message.ts';
import type { CheckProgress, Refused, RepairPlan } from '../../lib/common/library/repair.ts';
import { readLibrary } from '../../lib/library/read-library.ts';
import type { findMoved, LibrarySong } from '../../lib/library/repair-plan.ts';
import { rows, run, transaction } from '../database/index.ts';
import { libraryOnDisk, whyNoLibrary } from './song-paths.ts';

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
    const library = await libraryOnDisk();
    if (!library) return { error: whyNoLibrary('Library path not set. Please select a library directory first.') };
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

const moveSongs = (moved: ReturnType<typeof findMoved>): number =>
  transaction(() => {
    let settled = 0;
    for (const { id, filename, folder, newFilename, newFolder } of moved) {
      settled += run(
        'UPDATE videos SET filename = ?, folder = ? WHERE id = ? AND filename = ? AND folder = ?',
        newFilename,
        newFolder,
        id,
        filename,
        folder,
      );
    }
    return settled;
  });

/**
 * Points songs at the files of their names, wherever in the library they lie, when the songs or the library are new here. It
 * never fails: what it leaves is found by the next check.
 */
export const settleImportedFolders = async () => {
  try {
    const library = await libraryOnDisk();
    const settled = library ? moveSongs(await readLibrary('findMoved', [librarySongs(), library])) : 0;
    if (settled) console.log(`${settled} song(s) found in another folder of the library and linked.`);
  } catch (error) {
    console.error('Settling song folders failed:', error);
  }
};
