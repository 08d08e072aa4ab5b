import { once } from 'node:events';
import { setTimeout as delay } from 'node:timers/promises';
import { startingAt } from '../../lib/common/game/song-address.ts';
import type { QueuedSong } from '../../lib/common/game/songs.ts';
import { row } from '../database/index.ts';
import { announce } from '../events.ts';
import { type AppWindow, fileUrl, push } from '../shell/index.ts';
import { mainWindow } from './console.ts';
import { closePromo } from './promo-window.ts';
import { openRoomWindow } from './room-window.ts';

let open: AppWindow | null = null;
let opening: Promise<void> | null = null;

/** The window that the room sees, while it is open. */
export const gameBroadcastWindow = (): AppWindow | null => open;

/** Lets the Game Window load the song that comes first, so that it starts at once. */
export const preloadFirstSong = () => {
  const song = row<QueuedSong>('SELECT fullVideoPath, startTime FROM current_queue LIMIT 1');
  if (song?.fullVideoPath) push(open, 'preload-video', startingAt(fileUrl(song.fullVideoPath), song.startTime));
};

/** Time for a page that has just loaded to read its settings, which would undo what it is told here. */
const PAGE_START_MS = 100;

const prime = async (window: AppWindow) => {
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

const createGameBroadcastWindow = async () => {
  await closePromo();
  const window = await openRoomWindow('dist/game-broadcast', '#161618');
  open = window;
  announce('game-window-opened');
  window.on('loaded', () => prime(window));
  window.once('closed', () => {
    if (open !== window) return;
    open = null;
    push(mainWindow(), 'game-window-closed');
  });
  await Promise.race([once(window, 'loaded'), once(window, 'load-failed'), once(window, 'closed')]);
};

/** Opens the Game Window when there is none; done once its page has loaded. */
export const startGameWindow = async () => {
  if (open) return;
  opening ??= createGameBroadcastWindow().finally(() => {
    opening = null;
  });
  await opening;
};

export const stopGameWindow = async () => {
  // Its page may never finish loading.
  if (!open) await opening;
  await open?.close();
  return { success: true as const };
};
