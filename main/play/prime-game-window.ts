/** What the Game Window is told as soon as its page has loaded. */
import { setTimeout as delay } from 'node:timers/promises';
import { startingAt } from '../../lib/common/game/song-address.ts';
import type { QueuedSong } from '../../lib/common/game/songs.ts';
import { row } from '../database/index.ts';
import { fileUrl, push } from '../shell/index.ts';
import { gameBroadcastWindow } from '../windows/index.ts';

/** Lets the Game Window load the song that comes first, so that it starts at once. */
export const preloadFirstSong = () => {
  const song = row<QueuedSong>('SELECT fullVideoPath, startTime FROM current_queue LIMIT 1');
  if (song?.fullVideoPath)
    push(gameBroadcastWindow(), 'preload-video', startingAt(fileUrl(song.fullVideoPath), song.startTime));
};

/** Time for a page that has just loaded to read its settings, which would undo what it is told here. */
const PAGE_START_MS = 100;

export const primeGameWindow = async () => {
  const window = gameBroadcastWindow();
  try {
    preloadFirstSong();
    await delay(PAGE_START_MS);
    push(window, 'toggle-played-songs', false);
    const playlist = row<{ name: string }>(
      'SELECT name FROM playlists WHERE id = (SELECT current_playlist_id FROM game_settings LIMIT 1)',
    );
    if (playlist?.name) push(window, 'update-game-name', playlist.name);
  } catch (error) {
    console.error('Failed to send initial game name to broadcast:', error);
  }
};
