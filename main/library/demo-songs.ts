/** Demo Night as the library keeps it: a playlist whose songs lie in a folder of the application's own. */
import { existsSync } from 'node:fs';
import { uniquePlaylistName } from '../../lib/library/playlist-name.ts';
import { rows, run, transaction } from '../database/index.ts';
import { addSong } from './import-file.ts';
import { addPlaylist, insertSongs } from './playlists.ts';
import { type NamedSong, SongNames } from './song-names.ts';
import { libraryDirectory, videoFullPath } from './song-paths.ts';
import { deleteVideoRow, videoDeleteBlock } from './songs.ts';

interface DemoSong {
  filename: string;
  /** In seconds. */
  length: number;
}

/** The host's song without a file. With the library on a drive that is not connected nobody knows, so it stays the host's. */
const hasLostItsFile = (song: NamedSong): boolean =>
  existsSync(libraryDirectory() ?? '') && !existsSync(videoFullPath(song) ?? '');

/** One song for one file name: the host's own recording plays in Demo Night as well, as long as its file is there. */
const settleSong = ({ filename, length }: DemoSong, names: SongNames): string => {
  const known = names.findVideoByName(filename);
  const id = known?.id ?? addSong({ filename, folder: '', length }, names).id;
  if (!known || known.is_demo || hasLostItsFile(known)) {
    names.give(filename, id, () =>
      run(`UPDATE videos SET filename = ?, folder = '', duration = ?, is_demo = 1 WHERE id = ?`, filename, length, id),
    );
  }
  return id;
};

/** Makes the playlist of Demo Night with its songs, whose files are in their place, and answers its id. */
export const addDemoPlaylist = (wantedName: string, songs: readonly DemoSong[]): string =>
  transaction(() => {
    const names = new SongNames();
    const chosen = songs.map((song) => ({ videoId: settleSong(song, names) }));
    const taken = rows<{ name: string }>('SELECT name FROM playlists').map(({ name }) => name);
    const id = addPlaylist({ name: uniquePlaylistName(wantedName, taken) });
    run('UPDATE playlists SET is_demo = 1 WHERE id = ?', id);
    insertSongs(id, chosen);
    return id;
  });

export interface RemovedDemoSongs {
  /** The file names of the songs that are gone. */
  readonly removed: readonly string[];
  readonly kept: number;
  /** The playlists that the others are kept for. */
  readonly keptIn: readonly string[];
}

/** Takes the playlists of Demo Night away, and its songs but for those that the host uses elsewhere. */
export const removeDemoSongs = (): RemovedDemoSongs =>
  transaction(() => {
    run('DELETE FROM playlists WHERE is_demo = 1');
    const removed: string[] = [];
    const blocks = [];
    for (const { id, filename } of rows<NamedSong>('SELECT id, filename FROM videos WHERE is_demo = 1')) {
      const block = videoDeleteBlock(id);
      if (block) blocks.push(block);
      else {
        deleteVideoRow(id);
        removed.push(filename);
      }
    }
    return { removed, kept: blocks.length, keptIn: [...new Set(blocks.flatMap(({ playlists }) => playlists))] };
  });
