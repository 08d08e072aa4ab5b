import { existsSync } from 'node:fs';
import { join } from 'node:path';
import { folderPath } from '../../lib/library/folders.ts';
import { isPlainName } from '../../lib/library/plain-name.ts';
import { type SongFile, videoFilePath } from '../../lib/library/song-path.ts';
import { row } from '../database/index.ts';
import { userDataFolder } from '../shell/paths.ts';

/** The media library folder, or null while the host has chosen none. */
export const libraryDirectory = (): string | null =>
  row<{ folder: string | null }>('SELECT file_library_directory AS folder FROM general_settings LIMIT 1')?.folder ||
  null;

/** The media library folder when it is there: a drive may not be connected. */
export const libraryOnDisk = (): string | null => {
  const library = libraryDirectory();
  return library && existsSync(library) ? library : null;
};

/** Where the songs of Demo Night lie. */
export const demoNightDir = (): string => join(userDataFolder, 'Demo Night');

/** The file a song plays from. A row read without its folder gets it looked up: file names are unique in the library. */
export const videoFullPath = (song: SongFile | null | undefined): string | null => {
  if (!song?.filename) return null;
  const folder =
    song.folder === undefined && !song.is_demo
      ? row<{ folder: string }>('SELECT folder FROM videos WHERE filename = ? LIMIT 1', song.filename)?.folder
      : song.folder;
  return videoFilePath({ ...song, folder }, { libraryDir: libraryDirectory(), demoDir: demoNightDir() });
};

export const libraryFileExists = (library: string, folder: string, filename: string): boolean =>
  isPlainName(filename) && existsSync(join(folderPath(library, folder), filename));
