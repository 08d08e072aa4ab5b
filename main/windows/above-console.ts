import { type AppWindow, desktop, typingRests, type WindowOptions } from '../shell/index.ts';
import { mainWindow } from './console.ts';
import { consolePage } from './pages.ts';

const REVEAL_AT_LATEST_MS = 3000;

const reveals = new WeakMap<AppWindow, Promise<void>>();

/**
 * Opens a window that stays above the console, and shows it once there is something to see. Unless it is modal it leaves the
 * console the keyboard: the host's next key may have to pause the game.
 */
export const openAboveConsole = async (
  page: Parameters<typeof consolePage>[0],
  options: Pick<WindowOptions, 'bounds' | 'state' | 'modal'>,
): Promise<AppWindow> => {
  if (!options.modal) await typingRests(mainWindow());
  const window = await desktop.open({
    ...options,
    url: consolePage(page),
    bridge: 'console',
    parent: mainWindow(),
    hidden: true,
    background: '#0c1513',
  });
  const { promise, resolve: done } = Promise.withResolvers<void>();
  reveals.set(window, promise);
  const reveal = async () => {
    clearTimeout(deadline);
    if (window.closed || window.visible) return;
    await window.show({ focus: options.modal });
    if (!options.modal) await mainWindow()?.focus();
    done();
  };
  // A page that hangs tells neither that it painted nor that it failed, and an empty window is better than no sign of a call.
  const deadline = setTimeout(reveal, REVEAL_AT_LATEST_MS);
  window.once('painted', reveal);
  window.once('load-failed', reveal);
  window.once('closed', () => {
    clearTimeout(deadline);
    done();
  });
  return window;
};

/** Done once such a window stands in its place, or has gone. */
export const revealed = async (window: AppWindow) => reveals.get(window);
