import { randomUUID } from 'node:crypto';
import type {
  ChosenSong,
  Playlist,
  PlaylistRow,
  PlaylistSave,
  PlaylistSaved,
  PlaylistSong,
  PlaylistWithSongs,
  PlaylistWording,
} from '../../lib/common/library/playlist.ts';
import { noteMilestone } from '../account/index.ts';
import { resetLateStarts, row, rows, run, transaction } from '../database/index.ts';
import { SONGS_EDITED_SINCE_CARDS_SQL } from './card-state.ts';
import { playlistsChanged } from './playlist-events.ts';

const now = () => new Date().toISOString();
const flag = (value: unknown) => Number(!!value);

export const listPlaylists = (): PlaylistRow[] =>
  rows<PlaylistRow>(
    `SELECT playlists.*,
       (SELECT count(*) FROM playlist_videos WHERE playlistId = playlists.id) AS songCount,
       (SELECT count(*) FROM cards WHERE playlistId = playlists.id) AS cardCount,
       ${SONGS_EDITED_SINCE_CARDS_SQL}
     FROM playlists`,
  );

/** The songs have no position of their own: they stand in the order in which their rows were written. */
const songsOf = (playlistId: string): PlaylistSong[] =>
  rows<PlaylistSong>('SELECT * FROM playlist_videos WHERE playlistId = ? ORDER BY rowid', playlistId);

export const getPlaylist = (id: string): PlaylistWithSongs | undefined => {
  const playlist = row<Playlist>('SELECT * FROM playlists WHERE id = ?', id);
  return playlist && { ...playlist, videos: songsOf(id) };
};

/** Adds songs behind those the playlist has. */
export const insertSongs = (playlistId: string, songs: readonly ChosenSong[]) => {
  for (const { videoId, startTime } of songs) insertSong({ playlistId, videoId, startTime });
};

export const insertSong = ({ playlistId, videoId, startTime }: ChosenSong & { playlistId: string }): string => {
  const id = randomUUID();
  run(
    'INSERT INTO playlist_videos (id, playlistId, videoId, startTime) VALUES (?, ?, ?, ?)',
    id,
    playlistId,
    videoId,
    startTime ?? 0,
  );
  return id;
};

export const addPlaylist = (playlist: PlaylistWording & { digitalGameCode?: string | null }): string => {
  const id = randomUUID();
  const stamp = now();
  run(
    `INSERT INTO playlists (id, name, createdAt, updatedAt, isRandomized, digital_game_code) VALUES (?, ?, ?, ?, ?, ?)`,
    id,
    playlist.name,
    stamp,
    stamp,
    flag(playlist.isRandomized),
    playlist.digitalGameCode ?? null,
  );
  return id;
};

/** Other wording of a playlist. Its cards count as out of date, whatever changed. */
export const updatePlaylist = ({ id, name, isRandomized }: PlaylistWording & { id: string }) => {
  run(
    'UPDATE playlists SET name = ?, updatedAt = ?, isRandomized = ?, cardsUpdated = 0 WHERE id = ?',
    name,
    now(),
    flag(isRandomized),
    id,
  );
};

export const deleteSongsOf = (playlistId: string) => {
  run('DELETE FROM playlist_videos WHERE playlistId = ?', playlistId);
};

/** Order, start times and name leave the cards as they are: only another set of songs makes them wrong. */
const sameSongs = (playlistId: string, chosen: readonly ChosenSong[]): boolean => {
  const before = new Set(songsOf(playlistId).map(({ videoId }) => videoId));
  return before.symmetricDifference(new Set(chosen.map(({ videoId }) => videoId))).size === 0;
};

const replacePlaylist = (id: string, { name, isRandomized, digitalGameCode, videos }: PlaylistSave): string => {
  run(
    `UPDATE playlists SET name = ?, updatedAt = ?, isRandomized = ?, digital_game_code = ?,
       cardsUpdated = CASE WHEN ? THEN cardsUpdated ELSE 0 END WHERE id = ?`,
    name,
    now(),
    flag(isRandomized),
    digitalGameCode ?? null,
    flag(sameSongs(id, videos)),
    id,
  );
  deleteSongsOf(id);
  return id;
};

/** Writes a playlist as the editor holds it: all of its songs anew, or nothing at all. */
export const savePlaylist = (playlist: PlaylistSave): PlaylistSaved => {
  const playlistId = transaction(() => {
    const id = playlist.isEdit ? replacePlaylist(playlist.id ?? '', playlist) : addPlaylist(playlist);
    insertSongs(id, playlist.videos);
    resetLateStarts();
    return id;
  });
  playlistsChanged();
  if (!playlist.isEdit) noteMilestone('playlist_built', { via: 'editor' });
  return { success: true, playlistId };
};

/** Deletes a playlist with its songs and its cards. The games played on it have to go first. */
export const removePlaylist = (id: string) => {
  run('DELETE FROM playlists WHERE id = ?', id);
};

export const dismissStaleCardWarning = (id: string): { success: boolean } => ({
  success: run('UPDATE playlists SET staleWarningDismissedAt = ? WHERE id = ?', now(), id) > 0,
});
