/** Where the files of songs from elsewhere are on this computer. Each test walks the library once, when it must. */
import { existsSync } from 'node:fs';
import { nameKey } from '../../lib/common/library/name-key.ts';
import { folderByName, type ImportedSong, localFolder } from '../../lib/library/found-files.ts';
import { listMediaTree, type TreeFile } from '../../lib/library/media-tree.ts';
import { isFilledText } from '../../lib/library/plain-name.ts';
import type { SongFile } from '../../lib/library/song-path.ts';
import { row } from '../database/index.ts';
import { libraryFileExists, videoFullPath } from './song-paths.ts';

type FindByName = (key: string) => TreeFile | undefined;

const searchLibrary = (library: string): FindByName => {
  let found: Map<string, TreeFile> | undefined;
  return (key) => {
    found ??= folderByName(listMediaTree(library).files);
    return found.get(key);
  };
};

/** Tells the folder in which an imported song's file lies here. Without a library every song keeps its own. */
export const localFolderResolver = (
  library: string | null,
  found: FindByName = library && existsSync(library) ? searchLibrary(library) : () => undefined,
): ((song: ImportedSong) => string) => {
  const exists = (folder: string, filename: string) => !!library && libraryFileExists(library, folder, filename);
  return (song) => localFolder(song, exists, found);
};

/** Tells whether a file of some name is anywhere in the library. */
export const libraryFileFinder = (library: string | null): ((filename: unknown) => boolean) => {
  if (!library) return () => false;
  const found = searchLibrary(library);
  return (filename) =>
    isFilledText(filename) &&
    (libraryFileExists(library, '', filename) || !!found(nameKey(filename.split(/[/\\]/).at(-1))));
};

/** Whether the file of the song of exactly this name exists; `otherwise` judges a name that is no song's. */
export const videoFilePresent = (filename: string, otherwise: (filename: string) => boolean): boolean => {
  // File names are indexed by their small letters alone.
  const song = row<SongFile>(
    'SELECT filename, folder, is_demo FROM videos WHERE lower(filename) = lower(?1) AND filename = ?1 LIMIT 1',
    filename,
  );
  if (!song) return otherwise(filename);
  const path = videoFullPath(song);
  return !!path && existsSync(path);
};
