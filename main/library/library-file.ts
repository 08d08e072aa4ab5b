/** The library's songs as a JSON file: a list of their rows, without the media. */
import { readFile, writeFile } from 'node:fs/promises';
import type { Song } from '../../lib/common/library/song.ts';
import { replaceFile } from '../../lib/files/replace-file.ts';
import { folderByName } from '../../lib/library/found-files.ts';
import { readLibrary } from '../../lib/library/read-library.ts';
import { SONG_DETAILS } from '../../lib/library/song-columns.ts';
import { run, transaction } from '../database/index.ts';
import { localFolderResolver } from './local-files.ts';
import { libraryOnDisk } from './song-paths.ts';
import { listSongs } from './songs.ts';

export const writeLibraryFile = (path: string) =>
  replaceFile(path, (unfinished) => writeFile(unfinished, JSON.stringify(listSongs())));

const COLUMNS = ['id', ...SONG_DETAILS, 'folder'];

/** The resolver with the library read beside the core; the file may name thousands of songs that lie elsewhere here. */
const resolveFolders = async () => {
  const library = libraryOnDisk();
  const found = folderByName(library ? (await readLibrary('listMediaTree', [library])).files : []);
  return localFolderResolver(library, (key) => found.get(key));
};

/**
 * Adds the songs of a library file under their own ids. A song that is here already is left alone, and so is one without
 * what a song needs. A value no song can hold ends the import there; the songs before it stay.
 */
export const readLibraryFile = async (path: string) => {
  const songs: unknown = JSON.parse(await readFile(path, 'utf8'));
  if (!Array.isArray(songs)) throw new Error('This file holds no list of songs.');
  const folderOf = await resolveFolders();

  const add = (song: Partial<Song> & Pick<Song, 'id'>) =>
    run(
      `INSERT OR IGNORE INTO videos (${COLUMNS}) VALUES (${COLUMNS.map(() => '?')})`,
      song.id,
      ...SONG_DETAILS.map((column) => song[column] ?? null),
      folderOf(song),
    );

  const failure = transaction(() => {
    try {
      // The database refuses what else a song needs, but a row may stand there without an id.
      for (const song of songs) if (song?.id) add(song);
    } catch (error) {
      return { error };
    }
  });
  if (failure) throw failure.error;
};
