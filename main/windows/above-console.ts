import { once } from 'node:events';
import { setTimeout as delay } from 'node:timers/promises';
import { type AppWindow, desktop, type Rectangle } from '../shell/index.ts';
import { mainWindow } from './console.ts';
import { consolePage } from './pages.ts';

const REVEAL_AT_LATEST_MS = 3000;

/** Opens a window that stays above the console and leaves it the keyboard: the host's next key may have to pause the game. */
export const openAboveConsole = async (
  page: Parameters<typeof consolePage>[0],
  bounds: Partial<Rectangle>,
): Promise<AppWindow> => {
  const window = await desktop.open({
    url: consolePage(page),
    bridge: 'console',
    bounds,
    parent: mainWindow(),
    hidden: true,
  });
  const reveal = async () => {
    clearTimeout(deadline);
    if (window.closed || window.visible) return;
    await window.show({ focus: false });
    await mainWindow()?.focus();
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
