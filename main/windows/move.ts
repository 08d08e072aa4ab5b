import { once } from 'node:events';
import { setTimeout as delay } from 'node:timers/promises';
import type { DisplaySummary } from '../../lib/common/shell/screens.ts';
import type { AppWindow } from '../shell/index.ts';
import { mainWindow } from './console.ts';
import { displayOf } from './venue.ts';

/** Systems draw these changes as animations, and ignore what a window is told during one. */
const RESTORE_MS = 400;
const MOVE_MS = 250;
const FULL_SCREEN_MS = 200;
const FULL_SCREEN_AT_LATEST_MS = 2000;

const INSET = 40;

/** Whether the change was seen to happen. */
const changeFullScreen = async (window: AppWindow, state: 'normal' | 'fullscreen') => {
  const event = state === 'fullscreen' ? 'entered-full-screen' : 'left-full-screen';
  const changed = once(window, event, { signal: AbortSignal.timeout(FULL_SCREEN_AT_LATEST_MS) }).then(
    () => delay(FULL_SCREEN_MS, true),
    () => false,
  );
  await window.setState(state);
  return changed;
};

const leaveFullScreen = async (window: AppWindow) => {
  if ((await window.state()) === 'fullscreen') await changeFullScreen(window, 'normal');
};

const enterFullScreen = async (window: AppWindow) => {
  if (window.closed || (await window.state()) === 'fullscreen') return;
  if (!(await changeFullScreen(window, 'fullscreen')) && !window.closed) {
    console.log('[screens] full screen did not start within 2 s');
  }
};

const move = async (window: AppWindow, display: DisplaySummary, fullScreen: boolean): Promise<boolean> => {
  if ((await window.state()) === 'minimized') {
    await window.setState('normal');
    if (window !== mainWindow()) await mainWindow()?.focus();
    await delay(RESTORE_MS);
  }
  await leaveFullScreen(window);
  await window.setState('normal');
  const { x, y, width, height } = display.bounds;
  await window.setBounds({
    x: x + INSET,
    y: y + INSET,
    width: Math.min(900, width - 2 * INSET),
    height: Math.min(640, height - 2 * INSET),
  });
  await delay(MOVE_MS);
  // Only where the window is now tells whether the system took the move, and a failed one must not fill the laptop.
  const arrived = (await displayOf(window)) === display.id;
  if (arrived && fullScreen) await enterFullScreen(window);
  return arrived;
};

const windowMovesInFlight = new Map<AppWindow, Promise<boolean>>();

/** Whether the window arrived. A second request for the same window shares the first one's answer. */
export const moveWindowToDisplay = (
  window: AppWindow | null,
  display: DisplaySummary | null,
  { fullScreen = true } = {},
): Promise<boolean> => {
  if (!window || window.closed || !display?.width) return Promise.resolve(false);
  const inFlight = windowMovesInFlight.get(window);
  if (inFlight) return inFlight;
  const moving = move(window, display, fullScreen)
    // The window went away on the way.
    .catch(() => false)
    .finally(() => windowMovesInFlight.delete(window));
  windowMovesInFlight.set(window, moving);
  return moving;
};
