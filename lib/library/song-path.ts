import { join } from 'node:path';
import { cleanFolder, folderPath } from './folders.ts';
import { isPlainName } from './plain-name.ts';

/** What of a song's row makes its path. */
export interface SongFile {
  filename?: string | null;
  folder?: string | null;
  is_demo?: number | null;
}

export interface SongFolders {
  /** The media library folder; without one a song's path is relative, and no file is found there. */
  libraryDir: string | null;
  demoDir: string;
}

/** The file a song plays from. A file name that leads elsewhere gives none; such a folder counts as the library folder. */
export const videoFilePath = (
  song: SongFile | null | undefined,
  { libraryDir, demoDir }: SongFolders,
): string | null => {
  if (!song?.filename || !isPlainName(song.filename)) return null;
  if (song.is_demo) return join(demoDir, song.filename);
  return join(folderPath(libraryDir ?? '', cleanFolder(song.folder) ?? ''), song.filename);
};
