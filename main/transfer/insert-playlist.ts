/*
 * Writes a playlist file into the database and translates its ids on the way. Songs are settled
 * first, giving a map from the file's ids to the ids here; the playlist's song list and the card
 * grids are then rewritten through that map.
 */
import { randomUUID } from 'node:crypto';
import { SONG_DETAILS } from '../../lib/library/song-columns.ts';
import { remapGrid } from '../../lib/transfer/card-cells.ts';
import type { Row } from '../../lib/transfer/configuration-file.ts';
import type { PlaylistFile } from '../../lib/transfer/playlist-file.ts';
import { type ColumnValues, insertRow } from '../database/index.ts';
import { SongNames } from '../library/index.ts';

const PLAYLIST_COLUMNS = [
  'name',
  'createdAt',
  'updatedAt',
  'cardsUpdated',
  'isRandomized',
  'batchSize',
  'digital_game_code',
  'grid_size',
  'has_free_space',
  'cardsGeneratedAt',
  'pdfExportedAt',
  'staleWarningDismissedAt',
];

/**
 * A column the file lacks becomes null, and a field that is not in the list is ignored, so the
 * file cannot set columns of its own choosing.
 */
const pick = (source: Row, columns: readonly string[]) =>
  Object.fromEntries(columns.map((column) => [column, source[column] ?? null]));

const insert = (table: string, values: Record<string, unknown>): string => {
  const id = randomUUID();
  insertRow(table, { ...(values as ColumnValues), id });
  return id;
};

/** Ties each song of the file to this library's song of that file name, or adds a row for it. */
const settleSongs = (songs: readonly Row[]) => {
  const names = new SongNames();
  const here = new Map<unknown, string>();
  let added = 0;
  const add = (song: Row): string => {
    added += 1;
    const id = randomUUID();
    const values: Record<string, unknown> = {
      ...pick(song, [...SONG_DETAILS, 'updatedAt']),
      id,
      eqGains: song.eqGains || '[]',
      is_demo: song.is_demo ? 1 : 0,
      folder: song.folder ?? '',
    };
    names.give(String(song.filename), id, () => insertRow('videos', values as ColumnValues));
    return id;
  };
  for (const song of songs) {
    // A song without a text as file name cannot be looked up and gets a row of its own.
    const known = typeof song.filename === 'string' ? names.findVideoByName(song.filename) : undefined;
    here.set(song.id, known?.id ?? add(song));
  }
  return { here, added };
};

/** Adds a file's playlist with its songs and cards, all under new ids. Runs inside the caller's transaction. */
export const insertPlaylist = (file: PlaylistFile) => {
  const { here, added } = settleSongs(file.videos);
  const playlistId = insert('playlists', pick(file.playlist, PLAYLIST_COLUMNS));
  // An entry whose song id is not among the file's videos is inserted with a null videoId.
  for (const { videoId, startTime = null } of file.playlist_videos) {
    insert('playlist_videos', { playlistId, videoId: here.get(videoId) ?? null, startTime });
  }
  // One set serves all cards, so what remapGrid puts in twice is counted once.
  const unmapped = new Set<string>();
  for (const { cardNumber = null, grid } of file.cards) {
    insert('cards', { playlistId, grid: remapGrid(grid, here, unmapped) ?? null, cardNumber });
  }
  return { playlistId, newVideoRows: added, unmapped: [...unmapped] };
};
