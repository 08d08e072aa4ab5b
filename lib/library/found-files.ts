/** What the files found in the library folder say about its songs. */
import type { MediaFolder } from '../common/library/media-folders.ts';
import { nameKey } from '../common/library/name-key.ts';
import { cleanFolder } from './folders.ts';
import type { TreeFile } from './media-tree.ts';
import { isFilledText } from './plain-name.ts';

export type FindFile = (filename: string) => TreeFile | undefined;

/** Finds a file by its exact name, else by one that differs in case or in the form of its accents; the first of several. */
export const fileFinder = (files: readonly TreeFile[]): FindFile => {
  const exact = new Map(files.toReversed().map((file) => [file.name, file]));
  const alike = folderByName(files);
  return (filename) => exact.get(filename) ?? alike.get(nameKey(filename));
};

/** The first place where each file name lies. */
export const folderByName = (files: readonly TreeFile[]): Map<string, TreeFile> => {
  const found = new Map<string, TreeFile>();
  for (const file of files) {
    const key = nameKey(file.name);
    if (!found.has(key)) found.set(key, file);
  }
  return found;
};

/**
 * The folders that hold songs, by the disk: a song whose name lies in three folders stands in each of them, though it
 * plays from one. The names are spelled as the songs spell them.
 */
export const foldersWithFiles = (files: readonly TreeFile[], songNames: readonly string[]): MediaFolder[] => {
  const spelled = new Map(songNames.filter(Boolean).map((name) => [nameKey(name), name]));
  const folders = new Map<string, string[]>();
  for (const { folder, name } of files) {
    const songName = spelled.get(nameKey(name));
    if (!folder || !songName) continue;
    const listed = folders.get(folder);
    if (listed) listed.push(songName);
    else folders.set(folder, [songName]);
  }
  return Array.from(folders, ([folder, names]) => ({ folder, files: names }));
};

/** A song's row as a file from another computer, or an older version, may bring it. */
export interface ImportedSong {
  filename?: unknown;
  folder?: unknown;
  is_demo?: unknown;
}

/** The folder an imported song names, rebuilt. */
export const importedFolder = (song: ImportedSong | null | undefined): string =>
  (!song?.is_demo && cleanFolder(song?.folder)) || '';

/** Where an imported song's file lies, and its name as this disk writes it. */
export interface SongPlace {
  folder: string;
  filename: unknown;
}

/**
 * Where an imported song's file lies on this computer: the folder it names only when the disk confirms it, else the first that
 * holds its file name. Without either it keeps its own, and is missing.
 */
export const localPlace = (
  song: ImportedSong | null | undefined,
  exists: (folder: string, filename: string) => boolean,
  find: FindFile,
): SongPlace => {
  const wanted = { folder: importedFolder(song), filename: song?.filename };
  const { folder, filename } = wanted;
  if (!song || song.is_demo || !isFilledText(filename) || exists(folder, filename)) return wanted;
  const found = find(filename);
  return found ? { folder: found.folder, filename: found.name } : wanted;
};
