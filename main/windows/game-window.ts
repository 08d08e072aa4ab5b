import { once } from 'node:events';
import { announce } from '../events.ts';
import { type AppWindow, push } from '../shell/index.ts';
import { mainWindow } from './console.ts';
import { closePromo } from './promo-window.ts';
import { openRoomWindow } from './room-window.ts';

let open: AppWindow | null = null;
let opening: Promise<void> | null = null;

/** The window that the room sees, while it is open. */
export const gameBroadcastWindow = (): AppWindow | null => open;

const createGameBroadcastWindow = async () => {
  await closePromo();
  const window = await openRoomWindow('dist/game-broadcast', '#161618');
  open = window;
  announce('game-window-opened');
  window.on('loaded', () => announce('game-window-loaded'));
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
