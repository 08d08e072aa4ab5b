import type { DisplaySummary } from '../../lib/common/shell/screens.ts';
import { displayUnder, isMirrored } from '../../lib/shell/venue-display.ts';
import { type AppWindow, desktop } from '../shell/index.ts';
import { bingoCallsWindow } from './calls-window.ts';
import { mainWindow } from './console.ts';
import { gameBroadcastWindow } from './game-window.ts';
import { moveWindowToDisplay } from './move.ts';
import { broadcastWindow } from './promo-window.ts';
import { requestsWindow } from './requests-window.ts';
import { closeScreenTest } from './test-card.ts';
import { consoleArea, displayOf, venueDisplay } from './venue.ts';

/** Some systems leave no more than the edge of a lost screen's window in sight, with its buttons out of reach. */
const bringIntoSight = async (window: AppWindow) => {
  const { x, y, width, height } = await window.bounds();
  const area = displayUnder(await desktop.displays(), { x, y, width, height })?.workArea ?? (await consoleArea());
  if (!area || (await window.state()) !== 'normal') return;
  await window.setBounds({
    x: Math.max(area.x, Math.min(x, area.x + area.width - width)),
    y: Math.max(area.y, Math.min(y, area.y + area.height - height)),
  });
};

/** What the room saw until its screen went. */
const takenFromRoom = new Set<AppWindow>();

/**
 * Brings what was on a screen that is gone, or shows the laptop now, to the laptop, as windows. Left to itself, a full-screen
 * window stays where nobody sees it, or covers the console.
 */
export const bringWindowsHome = async () => {
  await closeScreenTest();
  const { displays, console: home } = await venueDisplay();
  for (const window of [gameBroadcastWindow(), await broadcastWindow()]) {
    if (!window) continue;
    const id = await displayOf(window);
    const display = displays.find((display) => display.id === id);
    const coversLaptop = display && isMirrored(display, home) && (await window.state()) === 'fullscreen';
    if (display && !coversLaptop) continue;
    takenFromRoom.add(window);
    await moveWindowToDisplay(window, home, { fullScreen: false });
  }
  for (const window of [bingoCallsWindow(), await requestsWindow()]) if (window) await bringIntoSight(window);
  await mainWindow()?.focus();
};

/** A cable that was pulled by mistake costs the room the picture no longer than it is out. */
export const returnToRoom = async (display: DisplaySummary) => {
  if (takenFromRoom.size === 0) return;
  for (const window of takenFromRoom) await moveWindowToDisplay(window, display);
  takenFromRoom.clear();
  await mainWindow()?.focus();
};
