import { once } from 'node:events';
import { setTimeout as delay } from 'node:timers/promises';
import { type AppWindow, desktop, type WindowOptions } from '../shell/index.ts';
import { mainWindow } from './console.ts';
import { consolePage } from './pages.ts';

const REVEAL_AT_LATEST_MS = 3000;

/**
 * Opens a window that stays above the console, and shows it once there is something to see. Unless it is modal it leaves the
 * console the keyboard: the host's next key may have to pause the game.
 */
export const openAboveConsole = async (
  page: Parameters<typeof consolePage>[0],
  options: Pick<WindowOptions, 'bounds' | 'state' | 'modal'>,
): Promise<AppWindow> => {
  const window = await desktop.open({
    ...options,
    url: consolePage(page),
    bridge: 'console',
    parent: mainWindow(),
    hidden: true,
    background: '#0c1513',
  });
  const reveal = async () => {
    clearTimeout(deadline);
    if (window.closed || window.visible) return;
    await window.show({ focus: options.modal });
    if (!options.modal) await mainWindow()?.focus();
  };
  // A page that hangs tells neither that it painted nor that it failed, and an empty window is better than no sign of a call.
  const deadline = setTimeout(reveal, REVEAL_AT_LATEST_MS);
  window.once('painted', reveal);
  window.once('load-failed', reveal);
  window.once('closed', () => clearTimeout(deadline));
  return window;
};

/** Done once such a window has been revealed, or has gone. */
export const revealed = async (window: AppWindow) => {
  if (window.visible || window.closed) return;
  const events = ['painted', 'load-failed', 'closed'] as const;
  await Promise.race([...events.map((event) => once(window, event)), delay(REVEAL_AT_LATEST_MS)]);
};
