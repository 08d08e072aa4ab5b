/** Where files of songs from elsewhere are on this computer. Each question walks the library once, when it must. */
import { existsSync } from 'node:fs';
import { join } from 'node:path';
import { folderPath } from './folders.ts';
import { type FindFile, fileFinder, type ImportedSong, localPlace, type SongPlace } from './found-files.ts';
import { listMediaTree } from './media-tree.ts';
import { isPlainName } from './plain-name.ts';

const searchLibrary = (library: string): FindFile => {
  let find: FindFile | undefined;
  return (filename) => {
    find ??= fileFinder(listMediaTree(library).files);
    return find(filename);
  };
};

const isThere = (library: string, folder: string, filename: string): boolean =>
  isPlainName(filename) && existsSync(join(folderPath(library, folder), filename));

/** Where the file of each song lies. Without a library every song keeps its own place. */
export const localPlaces = (library: string | null, songs: readonly ImportedSong[]): SongPlace[] => {
  const find = library ? searchLibrary(library) : () => undefined;
  const exists = (folder: string, filename: string) => library !== null && isThere(library, folder, filename);
  return songs.map((song) => localPlace(song, exists, find));
};

/** A file that must be on this computer: at its path, or without one anywhere in the library. */
export interface NeededFile {
  name: string;
  path: string | null;
}

/** The names of the files that are not there. */
export const missingFiles = (library: string, needed: readonly NeededFile[]): string[] => {
  const find = searchLibrary(library);
  const isAnywhere = (name: string) =>
    isThere(library, '', name) || find(name.split(/[/\\]/).at(-1) ?? '') !== undefined;
  return needed.filter(({ name, path }) => !(path ? existsSync(path) : isAnywhere(name))).map(({ name }) => name);
};
