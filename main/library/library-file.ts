/** The library's songs as a JSON file: a list of their rows, without the media. */
import { readFile, writeFile } from 'node:fs/promises';
import type { Song } from '../../lib/common/library/song.ts';
import { replaceFile } from '../../lib/files/replace-file.ts';
import { readLibrary } from '../../lib/library/read-library.ts';
import { SONG_DETAILS } from '../../lib/library/song-columns.ts';
import { run, transaction } from '../database/index.ts';
import { SongNames } from './song-names.ts';
import { libraryDirectory } from './song-paths.ts';
import { listSongs } from './songs.ts';

export const writeLibraryFile = (path: string) =>
  replaceFile(path, (unfinished) => writeFile(unfinished, JSON.stringify(listSongs())));

const COLUMNS = ['id', ...SONG_DETAILS, 'folder'];

/**
 * Adds the songs of a library file under their own ids. A song that is here already, be it under another id, is left alone,
 * and so is one without what a song needs. A value no song can hold ends the import there; the songs before it stay.
 */
export const readLibraryFile = async (path: string) => {
  const songs: unknown = JSON.parse(await readFile(path, 'utf8'));
  if (!Array.isArray(songs)) throw new Error('This file holds no list of songs.');
  const places = await readLibrary('localPlaces', [libraryDirectory(), songs]);
  const names = new SongNames();

  const add = (song: Partial<Song> & Pick<Song, 'id'>) => {
    if (typeof song.filename === 'string' && names.findVideoByName(song.filename)) return;
    names.give(String(song.filename), song.id, () =>
      run(
        `INSERT OR IGNORE INTO videos (${COLUMNS}) VALUES (${COLUMNS.map(() => '?')})`,
        song.id,
        ...SONG_DETAILS.map((column) => song[column] ?? null),
        song.folder ?? '',
      ),
    );
  };

  const failure = transaction(() => {
    try {
      // The database refuses what else a song needs, but a row may stand there without an id.
      songs.forEach((song, index) => {
        if (song?.id) add({ ...song, ...places[index] });
      });
    } catch (error) {
      return { error };
    }
  });
  if (failure) throw failure.error;
};
