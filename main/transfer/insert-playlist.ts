import { randomUUID } from 'node:crypto';
import { SONG_DETAILS } from '../../lib/library/song-columns.ts';
import { remapGrid } from '../../lib/transfer/card-cells.ts';
import type { Row } from '../../lib/transfer/configuration-file.ts';
import type { PlaylistFile } from '../../lib/transfer/playlist-file.ts';
import { type ColumnValues, insertRow, row, type SQLInputValue } from '../database/index.ts';
import { libraryDirectory, localFolderResolver } from '../library/index.ts';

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

const pick = (source: Row, columns: readonly string[]) =>
  Object.fromEntries(columns.map((column) => [column, source[column] ?? null]));

const insert = (table: string, values: Record<string, unknown>): string => {
  const id = randomUUID();
  insertRow(table, { ...(values as ColumnValues), id });
  return id;
};

/** Ties each song of the file to this library's song of exactly that file name, or adds a row for it. */
const settleSongs = (songs: readonly Row[]) => {
  const folderOf = localFolderResolver(libraryDirectory());
  const here = new Map<unknown, string>();
  let added = 0;
  for (const song of songs) {
    const known = row<{ id: string }>(
      'SELECT id FROM videos WHERE lower(filename) = lower(?1) AND filename = ?1 LIMIT 1',
      (song.filename ?? null) as SQLInputValue,
    );
    if (!known) added += 1;
    const id =
      known?.id ??
      insert('videos', {
        ...pick(song, [...SONG_DETAILS, 'updatedAt']),
        eqGains: song.eqGains || '[]',
        is_demo: song.is_demo ? 1 : 0,
        folder: folderOf(song),
      });
    here.set(song.id, id);
  }
  return { here, added };
};

/** Adds a file's playlist with its songs and cards, all under new ids. Runs inside the caller's transaction. */
export const insertPlaylist = (file: PlaylistFile) => {
  const { here, added } = settleSongs(file.videos);
  const playlistId = insert('playlists', pick(file.playlist, PLAYLIST_COLUMNS));
  for (const { videoId, startTime = null } of file.playlist_videos) {
    insert('playlist_videos', { playlistId, videoId: here.get(videoId) ?? null, startTime });
  }
  const unmapped = new Set<string>();
  for (const { cardNumber = null, grid } of file.cards) {
    insert('cards', { playlistId, grid: remapGrid(grid, here, unmapped) ?? null, cardNumber });
  }
  return { playlistId, newVideoRows: added, unmapped: [...unmapped] };
};
