import { randomUUID } from 'node:crypto';
import { errorMessage } from '../../lib/common/error-message.ts';
import type { DeleteAnswer, DeleteBlock, DeletedSongs } from '../../lib/common/library/delete-songs.ts';
import type { Genre, Song, SongEdit } from '../../lib/common/library/song.ts';
import { row, rows, run, transaction } from '../database/index.ts';
import { announce } from '../events.ts';
import { libraryDirectory, videoFullPath } from './song-paths.ts';

/** What the night holds of the library's songs. It is played in a room above this one. */
export interface SongsInPlay {
  isQueued(id: string): boolean;
  /** Takes the song out of what was played, and tells whether it was there. */
  forget(id: string): boolean;
}

let inPlay: SongsInPlay = { isQueued: () => false, forget: () => false };

export const askAboutSongsInPlay = (songs: SongsInPlay) => {
  inPlay = songs;
};

export const listSongs = (): Song[] => rows<Song>('SELECT * FROM videos');

export const getSong = (id: string): Song | undefined => row<Song>('SELECT * FROM videos WHERE id = ?', id);

/**
 * Saves a song's details. The stamp is set whatever changed: a warning too many about printed cards costs the host less
 * than one too few.
 */
export const updateSong = ({ id, title, artist, genreIds, normalized, compression, gain }: SongEdit) => {
  if (!title?.trim()) throw new Error('A song needs a title.');
  run(
    `UPDATE videos SET title = ?, artist = ?, genreIds = ?, normalized = ?, compression = ?, gain = ?, updatedAt = ?
     WHERE id = ?`,
    title,
    artist,
    genreIds ? JSON.stringify(genreIds) : null,
    normalized,
    compression,
    gain,
    new Date().toISOString(),
    id,
  );
};

export const listGenres = (): Genre[] => rows<Genre>('SELECT * FROM genres');

export const addGenre = ({ name }: { name: string }) => {
  run('INSERT INTO genres (id, name) VALUES (?, ?)', randomUUID(), name);
};

/**
 * Why a song must stay, or null. Deleting it would take it out of its playlists unasked, and the database keeps what the
 * queue names. A song that was played may go: else no song of a finished game could.
 */
export const videoDeleteBlock = (id: string): DeleteBlock | null => {
  const names = rows<{ name: string }>(
    `SELECT DISTINCT playlists.name FROM playlist_videos JOIN playlists ON playlists.id = playlist_videos.playlistId
     WHERE playlist_videos.videoId = ?`,
    id,
  ).map(({ name }) => name);
  const inQueue = inPlay.isQueued(id);
  if (!names.length && !inQueue) return null;
  const reason = !names.length ? 'in-queue' : inQueue ? 'in-playlist-and-queue' : 'in-playlist';
  return { canDelete: false, reason, playlists: names.filter(Boolean), inQueue };
};

export const deleteVideoRow = (id: string) => {
  const wasPlayed = transaction(() => {
    const played = inPlay.forget(id);
    run('DELETE FROM videos WHERE id = ?', id);
    return played;
  });
  if (wasPlayed) announce('round-changed');
};

export const deleteSong = (id: string): DeleteAnswer => {
  const block = videoDeleteBlock(id);
  if (block) return { success: false, ...block };
  deleteVideoRow(id);
  return { success: true };
};

const deleteEach = (ids: readonly string[], preview: boolean): DeletedSongs => {
  const outcome: DeletedSongs = { success: true, deleted: 0, blocked: [], missing: 0 };
  for (const id of ids) {
    let song: Pick<Song, 'title' | 'artist'> | undefined;
    try {
      song = row<Pick<Song, 'title' | 'artist'>>('SELECT title, artist FROM videos WHERE id = ?', id);
      if (!song) {
        outcome.missing += 1;
        continue;
      }
      const block = videoDeleteBlock(id);
      if (block) {
        const { reason, playlists, inQueue } = block;
        outcome.blocked.push({ id, ...song, reason, playlists, inQueue });
        continue;
      }
      if (!preview) deleteVideoRow(id);
      outcome.deleted += 1;
    } catch (failure) {
      const error = errorMessage(failure);
      console.error(`delete-videos: failed to delete ${id}: ${error}`);
      const { title = String(id), artist = null } = song ?? {};
      outcome.blocked.push({ id, title, artist, reason: 'error', error });
    }
  }
  return outcome;
};

/**
 * Deletes what may go of a selection, and tells why the others stayed; a preview only tells. They are written to the disk
 * together: one by one, thousands would hold the core, and the venue screen with it, for seconds.
 */
export const deleteSongs = (ids: readonly string[], { preview = false } = {}): DeletedSongs =>
  Array.isArray(ids)
    ? transaction(() => deleteEach(ids, preview))
    : { success: false, deleted: 0, blocked: [], missing: 0 };

/** Without a media library folder only a song of Demo Night has a path. */
export const songPath = (id: string): string | null => {
  const song = row<Song>('SELECT filename, folder, is_demo FROM videos WHERE id = ?', id);
  return song && (song.is_demo || libraryDirectory()) ? videoFullPath(song) : null;
};
