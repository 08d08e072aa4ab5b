/**
 * Finds the songs whose files are gone, and their files again: under the same name in another folder, else under a close
 * one. Nothing is written here. One file backs one song: what a healthy song plays from is never offered to another.
 */
import { existsSync } from 'node:fs';
import { nameKey } from '../common/library/name-key.ts';
import type { CheckProgress, HealedEntry, RepairEntry, RepairPlan } from '../common/library/repair.ts';
import { filenameMatcher } from './file-matcher.ts';
import { fileFinder, folderByName } from './found-files.ts';
import { listMediaTree, type TreeFile } from './media-tree.ts';
import { videoFilePath } from './song-path.ts';

/** More songs than this are not renamed one by one: their folder moved, or a drive is not connected. */
const MAX_FUZZY_REPAIR = 100;

/** A song of the library; never one of Demo Night. */
export interface LibrarySong {
  id: string;
  title: string;
  artist: string | null;
  filename: string;
  folder: string;
}

/** Tells the songs whose file is missing, and the names of the files that the others play from. */
const checkFiles = (songs: readonly LibrarySong[], library: string, onProgress?: (progress: CheckProgress) => void) => {
  const broken: LibrarySong[] = [];
  const claimed = new Set<string>();
  songs.forEach((song, index) => {
    const path = videoFilePath(song, { libraryDir: library, demoDir: '' });
    if (path && existsSync(path)) claimed.add(nameKey(song.filename));
    else broken.push(song);
    if (index % 10 === 0 || index === songs.length - 1) onProgress?.({ current: index + 1, total: songs.length });
  });
  return { broken, claimed };
};

const about = ({ id, title, artist, filename, folder }: LibrarySong) => ({ id, title, artist, filename, folder });

/** Relinks songs to files of exactly their name, each file to the first song that asks for it. */
const movedRepairs = (broken: readonly LibrarySong[], files: readonly TreeFile[], claimed: Set<string>) => {
  const find = fileFinder(files);
  const healed: HealedEntry[] = [];
  const unmatched: LibrarySong[] = [];
  for (const song of broken) {
    const key = nameKey(song.filename);
    const file = claimed.has(key) ? undefined : find(song.filename);
    if (!key || !file) {
      unmatched.push(song);
      continue;
    }
    claimed.add(key);
    healed.push({
      ...about(song),
      suggestion: file.name,
      suggestionFolder: file.folder,
      score: 1,
      reason: 'moved to another folder',
      newFilename: file.name,
      newFolder: file.folder,
    });
  }
  return { healed, unmatched };
};

/** The songs that can be pointed at a file of their own name without asking. */
export const findMoved = (songs: readonly LibrarySong[], library: string): HealedEntry[] => {
  const { broken, claimed } = checkFiles(songs, library);
  return broken.length ? movedRepairs(broken, listMediaTree(library).files, claimed).healed : [];
};

/**
 * A renamed file is looked for only where songs lie: loose, or in a folder that some song points at. Elsewhere a close name
 * may be an unrelated recording.
 */
const guessCandidates = (files: readonly TreeFile[], songs: readonly LibrarySong[]): TreeFile[] => {
  const songFolders = new Set(songs.map(({ folder }) => folder));
  return files.filter(({ folder }) => !folder || songFolders.has(folder));
};

const matchNames = (unmatched: readonly LibrarySong[], guessable: readonly TreeFile[], claimed: Set<string>) => {
  const healed: HealedEntry[] = [];
  const confirm: RepairEntry[] = [];
  const missing: RepairEntry[] = [];
  const matchFilename = filenameMatcher();
  const places = folderByName(guessable);
  for (const song of unmatched) {
    const free = Array.from(places).flatMap(([key, { name }]) => (claimed.has(key) ? [] : [name]));
    const { filename, score, reason, tier } = matchFilename(song.filename, free);
    const suggestionFolder = places.get(nameKey(filename))?.folder ?? '';
    const entry = { ...about(song), suggestion: filename, suggestionFolder, score, reason };
    if (tier === 'auto' && filename) {
      claimed.add(nameKey(filename));
      healed.push({ ...entry, newFilename: filename, newFolder: suggestionFolder });
    } else {
      (tier === 'confirm' ? confirm : missing).push(entry);
    }
  }
  return { healed, confirm, missing };
};

/** Plans the repair of a library; with `wanted`, only of the songs with those ids. */
export const planRepair = (
  {
    songs,
    library,
    wanted,
  }: { songs: readonly LibrarySong[]; library: string; wanted?: readonly string[] | undefined },
  onProgress?: (progress: CheckProgress) => void,
): RepairPlan => {
  const { broken, claimed } = checkFiles(songs, library, onProgress);
  const scope = wanted && new Set(wanted);
  const inScope = scope ? broken.filter(({ id }) => scope.has(id)) : broken;
  const plan = { libraryPath: library, systemic: false, truncated: false };
  if (inScope.length === 0) return { ...plan, healed: [], confirm: [], missing: [] };

  const { files, truncated } = listMediaTree(library);
  const { healed: moved, unmatched } = movedRepairs(inScope, files, claimed);
  if (unmatched.length > MAX_FUZZY_REPAIR) {
    const missing = unmatched.map((song) => ({ ...about(song), suggestion: null, score: 0, reason: null }));
    return { ...plan, healed: moved, confirm: [], missing, systemic: true, truncated };
  }
  const { healed, confirm, missing } = matchNames(unmatched, guessCandidates(files, songs), claimed);
  return { ...plan, healed: [...moved, ...healed], confirm, missing, truncated };
};
