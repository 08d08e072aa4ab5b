import { run } from '../../main/database/index.ts';
import { put } from './media-library.ts';

/** A playlist whose songs are all this file, each from a second of its own. Answers where their files are. */
export const addPlaylist = (name: string, file: Buffer, startTimes: readonly number[]): string[] => {
  run('INSERT INTO playlists (id, name) VALUES (?, ?)', name, name);
  return startTimes.map((startTime, index) => {
    const song = `${name} ${index + 1}`;
    run('INSERT INTO videos (id, filename, title, artist) VALUES (?, ?, ?, ?)', song, `${song}.mp4`, song, 'Band');
    run(
      'INSERT INTO playlist_videos (id, playlistId, videoId, startTime) VALUES (?, ?, ?, ?)',
      song,
      name,
      song,
      startTime,
    );
    return put(`${song}.mp4`, file);
  });
};
