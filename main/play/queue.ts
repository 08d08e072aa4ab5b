/** The loaded game's songs that are still to play. They stand in the order in which their rows were written. */
import { randomUUID } from 'node:crypto';
import type { QueuedSong } from '../../lib/common/game/songs.ts';
import { shuffled } from '../../lib/common/shuffle.ts';
import type { SongFile } from '../../lib/library/song-path.ts';
import { insertRow, rows, run, transaction } from '../database/index.ts';
import { gameSettings } from '../game/index.ts';
import { videoFullPath } from '../library/index.ts';

export const currentQueue = (): QueuedSong[] => rows<QueuedSong>('SELECT * FROM current_queue ORDER BY rowid');

export const removeFromQueue = (id: string) => {
  run('DELETE FROM current_queue WHERE id = ?', id);
};

/** Whole or not at all: a night that breaks off in between goes on with the queue it had. */
export const replaceQueue = (songs: readonly Omit<QueuedSong, 'id'>[]) =>
  transaction(() => {
    run('DELETE FROM current_queue');
    for (const { videoId, title, artist, startTime, fullVideoPath } of songs) {
      insertRow('current_queue', { id: randomUUID(), videoId, title, artist, startTime, fullVideoPath });
    }
  });

interface PlaylistSongRow extends SongFile {
  videoId: string;
  title: string;
  artist: string | null;
  startTime: number;
}

/** A song that the playlist holds twice plays twice only where its two starts differ. */
const songsToPlay = (playlistId: string) =>
  rows<PlaylistSongRow>(
    `SELECT song.id AS videoId, song.title, song.artist, song.filename, song.folder, song.is_demo,
       ifnull(entry.startTime, 0) AS startTime
     FROM playlist_videos AS entry JOIN videos AS song ON song.id = entry.videoId
     WHERE entry.playlistId = ?
     GROUP BY song.id, ifnull(entry.startTime, 0)
     ORDER BY min(entry.rowid)`,
    playlistId,
  );

const hasTitle = ({ title, videoId }: PlaylistSongRow) => {
  if (!title) console.warn(`Song ${videoId} has no title and is left out of the queue`);
  return !!title;
};

export const fillQueue = (playlistId: string) => {
  const songs = songsToPlay(playlistId)
    .filter(hasTitle)
    .map((song) => ({
      videoId: song.videoId,
      title: song.title,
      artist: song.artist || 'Unknown Artist',
      startTime: song.startTime,
      fullVideoPath: videoFullPath(song) ?? '',
    }));
  replaceQueue(gameSettings().auto_shuffle_playlist ? shuffled(songs) : songs);
};
