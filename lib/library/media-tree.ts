/**
 * Walks the media library folder. What begins with a dot, links and unreadable folders are passed over; everything comes in
 * the order a file browser shows, which becomes the order of a playlist made from a folder.
 */
import { type Dirent, readdirSync } from 'node:fs';
import { extname } from 'node:path';
import type { LooseFile } from '../common/library/import.ts';
import type { FolderToAdd } from '../common/library/media-folders.ts';
import { nameKey } from '../common/library/name-key.ts';
import { ADD_EXTENSIONS, MEDIA_EXTENSIONS } from './file-types.ts';
import { cleanFolder, folderPath, MAX_DEPTH, playlistNameFor } from './folders.ts';

/** Keeps a library folder that is a whole drive from being read to its end. */
const MAX_FOLDERS = 2000;

export interface WalkLimits {
  maxDepth?: number;
  maxFolders?: number;
}

/** One media file: its folder in the library, empty for a loose file, and its name as the disk writes it. */
export interface TreeFile {
  folder: string;
  name: string;
}

// Made once: a collator for each comparison would cost more than the walk itself.
const names = new Intl.Collator(undefined, { numeric: true, sensitivity: 'base' });

const readFolder = (path: string): Dirent[] => {
  try {
    return readdirSync(path, { withFileTypes: true }).filter(({ name }) => !name.startsWith('.'));
  } catch {
    return [];
  }
};

const folderNames = (entries: readonly Dirent[]): string[] =>
  entries
    .filter((entry) => entry.isDirectory() && !/[/\\]/.test(entry.name))
    .map(({ name }) => name)
    .sort(names.compare);

const fileNames = (entries: readonly Dirent[], extensions: ReadonlySet<string>): string[] =>
  entries
    .filter((entry) => entry.isFile() && extensions.has(extname(entry.name).slice(1).toLowerCase()))
    .map(({ name }) => name)
    .sort(names.compare);

interface Visited<Result> {
  folder: string;
  depth: number;
  entries: readonly Dirent[];
  /** Walks the folders below, now, and answers what their visits did. */
  children: () => Result[];
}

/** Answers whether the walk stopped at its limit with folders left unread. */
const walkLibrary = <Result>(
  library: string,
  { maxDepth = MAX_DEPTH, maxFolders = MAX_FOLDERS }: WalkLimits,
  visit: (visited: Visited<Result>) => Result,
): boolean => {
  let read = 0;
  let truncated = false;
  const walk = (folder: string, depth: number): Result[] => {
    if (read >= maxFolders) {
      truncated = true;
      return [];
    }
    read += 1;
    const entries = readFolder(folderPath(library, folder));
    const children = () => {
      if (depth >= maxDepth) return [];
      return folderNames(entries).flatMap((name) => {
        const child = cleanFolder(folder ? `${folder}/${name}` : name);
        return child ? walk(child, depth + 1) : [];
      });
    };
    return [visit({ folder, depth, entries, children })];
  };
  walk('', 0);
  return truncated;
};

/** Every media file of the library: the loose ones first, then folder by folder, each before the folders in it. */
export const listMediaTree = (library: string, limits: WalkLimits = {}) => {
  const files: TreeFile[] = [];
  const truncated = walkLibrary(library, limits, ({ folder, entries, children }) => {
    for (const name of fileNames(entries, MEDIA_EXTENSIONS)) files.push({ folder, name });
    children();
  });
  return { files, truncated };
};

/** Every folder that holds songs, itself or somewhere below, each before the folders in it. */
export const foldersToAdd = (library: string, limits: WalkLimits = {}) => {
  const folders: FolderToAdd[] = [];
  const truncated = walkLibrary<boolean>(library, limits, ({ folder, depth, entries, children }) => {
    if (!folder) return children().includes(true);
    const files = fileNames(entries, ADD_EXTENSIONS).length;
    folders.push({ folder, name: playlistNameFor(folder), depth, files });
    const holdsSongs = children().includes(true) || files > 0;
    // The folders below took their own entries away, so this one is the last again.
    if (!holdsSongs) folders.pop();
    return holdsSongs;
  });
  return { folders, truncated };
};

/** The songs directly in a folder that Add Media and Add Folder take. */
export const mediaInFolder = (path: string): string[] => fileNames(readFolder(path), ADD_EXTENSIONS);

/** The loose files of the library folder, and which of them are songs already. */
export const mediaToAdd = (library: string, songNames: Iterable<string>): Omit<LooseFile, 'path'>[] => {
  const known = new Set(Array.from(songNames, nameKey));
  return mediaInFolder(library).map((name) => ({ name, inLibrary: known.has(nameKey(name)) }));
};
