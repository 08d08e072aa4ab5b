/** One name for one file: finds the song that a file name belongs to, whatever its case or the form of its accents. */
import { nameKey } from '../../lib/common/library/name-key.ts';
import { row, rows } from '../database/index.ts';

export interface NamedSong {
  id: string;
  filename: string;
  folder: string;
  is_demo: number;
  title: string;
  artist: string | null;
}

const SONG = 'SELECT id, filename, folder, is_demo, title, artist FROM videos';

/** How much this connection has written so far. */
const writesSoFar = (): number => row<{ count: number }>('SELECT total_changes() AS count')?.count ?? 0;

/**
 * The database folds only the letters A to Z. Names beyond them are found in an index of all songs, which is read anew only
 * when something else has written meanwhile; so an import of thousands of such names does not read the library for each.
 */
export class SongNames {
  #ids = new Map<string, string[]>();
  #writes = -1;

  /** The songs of this file name, the one that spells it so first. As a rule there is one at most. */
  songsNamed(filename: string): NamedSong[] {
    const exactFirst = 'ORDER BY filename <> ?1, rowid';
    if (/^[\0-\x7f]*$/.test(filename)) {
      return rows<NamedSong>(`${SONG} WHERE lower(filename) = lower(?1) ${exactFirst}`, filename);
    }
    const key = nameKey(filename);
    const ids = this.#index().get(key);
    if (!ids) return [];
    const found = rows<NamedSong>(
      `${SONG} WHERE id IN (SELECT value FROM json_each(?2)) ${exactFirst}`,
      filename,
      JSON.stringify(ids),
    );
    // One of them may have been given another name since.
    return found.filter((song) => nameKey(song.filename) === key);
  }

  findVideoByName(filename: string): NamedSong | undefined {
    return this.songsNamed(filename)[0];
  }

  /** Runs a write that gives a song this file name, and knows it from then on without reading the library anew. */
  give(filename: string, id: string, write: () => void) {
    const current = this.#writes === writesSoFar();
    write();
    if (!current) return;
    this.#writes = writesSoFar();
    const key = nameKey(filename);
    this.#ids.set(key, [...new Set([...(this.#ids.get(key) ?? []), id])]);
  }

  #index(): ReadonlyMap<string, string[]> {
    const writes = writesSoFar();
    if (writes !== this.#writes) {
      this.#writes = writes;
      const songs = rows<{ id: string; filename: string }>('SELECT id, filename FROM videos ORDER BY rowid');
      this.#ids = new Map();
      for (const { id, filename } of songs) {
        const key = nameKey(filename);
        const others = this.#ids.get(key);
        if (others) others.push(id);
        else this.#ids.set(key, [id]);
      }
    }
    return this.#ids;
  }
}
