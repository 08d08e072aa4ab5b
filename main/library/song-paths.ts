import { join } from 'node:path';
import { fileExists } from '../../lib/files/file-exists.ts';
import { type SongFile, videoFilePath } from '../../lib/library/song-path.ts';
import { row } from '../database/index.ts';
import { userDataFolder } from '../shell/paths.ts';

/** The media library folder, or null while the host has chosen none. */
export const libraryDirectory = (): string | null =>
  row<{ folder: string | null }>('SELECT file_library_directory AS folder FROM general_settings LIMIT 1')?.folder ||
  null;

/** The media library folder when it is there: a drive may not be connected, or take its time. */
export const libraryOnDisk = async (): Promise<string | null> => {
  const library = libraryDirectory();
  return library && (await fileExists(library)) ? library : null;
};

/** Why there is no media library folder to look in. */
export const whyNoLibrary = (notChosen: string): string => {
  const library = libraryDirectory();
  return library ? `${library} is not there. Connect its drive, or choose another folder in Settings.` : notChosen;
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
