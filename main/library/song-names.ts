/** One name for one file: finds the song that a file name belongs to, whatever its case or the form of its accents. */
import { nameKey } from '../../lib/common/library/name-key.ts';
import { row, rows } from '../database/index.ts';

export interface NamedSong {
  id: string;
  filename: string;
  folder: string;
  is_demo: number;
}

const COLUMNS = 'id, filename, folder, is_demo';

/** How much this connection has written so far. */
const writesSoFar = (): number => row<{ count: number }>('SELECT total_changes() AS count')?.count ?? 0;

/**
 * The database folds only the letters A to Z. Names beyond them are found in an index of all songs, which is read anew only
 * when something else has written meanwhile; so an import of thousands of such names does not read the library for each.
 */
export class SongNames {
  #ids = new Map<string, string>();
  #writes = -1;

  findVideoByName(filename: string): NamedSong | undefined {
    const found = row<NamedSong>(
      `SELECT ${COLUMNS} FROM videos WHERE lower(filename) = lower(?) ORDER BY rowid LIMIT 1`,
      filename,
    );
    if (found || /^[\0-\x7f]*$/.test(filename)) return found;
    const id = this.#index().get(nameKey(filename));
    return id === undefined ? undefined : row<NamedSong>(`SELECT ${COLUMNS} FROM videos WHERE id = ?`, id);
  }

  /** Runs a write that gives a song this file name, and knows it from then on without reading the library anew. */
  give(filename: string, id: string, write: () => void) {
    const current = this.#writes === writesSoFar();
    write();
    if (!current) return;
    this.#writes = writesSoFar();
    this.#ids.set(nameKey(filename), id);
  }

  #index(): ReadonlyMap<string, string> {
    const writes = writesSoFar();
    if (writes !== this.#writes) {
      this.#writes = writes;
      const songs = rows<{ id: string; filename: string }>('SELECT id, filename FROM videos ORDER BY rowid DESC');
      this.#ids = new Map(songs.map(({ id, filename }) => [nameKey(filename), id]));
    }
    return this.#ids;
  }
}
