import type { VenueChoice } from '../../lib/common/shell/screens.ts';
import { displayUnder, parseVenueChoice, pickVenueDisplay, type VenuePick } from '../../lib/shell/venue-display.ts';
import { row } from '../database/index.ts';
import { type AppWindow, desktop, type Rectangle } from '../shell/index.ts';
import { mainWindow } from './console.ts';

/** The screen that a window is on; null for no window, or one that is just going. */
export const displayOf = async (window: AppWindow | null): Promise<number | null> => {
  if (!window || window.closed) return null;
  try {
    return displayUnder(await desktop.displays(), await window.bounds())?.id ?? null;
  } catch {
    return null;
  }
};

const consoleDisplayId = async (): Promise<number | null> =>
  (await displayOf(mainWindow())) ?? (await desktop.displays()).find(({ primary }) => primary)?.id ?? null;

/** What the system leaves free of the screen that the console is on. */
export const consoleArea = async (): Promise<Rectangle | undefined> => {
  const id = await consoleDisplayId();
  return (await desktop.displays()).find((display) => display.id === id)?.workArea;
};

const centred = (area: Rectangle, { width, height }: { width: number; height: number }): Rectangle => ({
  x: area.x + Math.max(0, (area.width - width) / 2),
  y: area.y + Math.max(0, (area.height - height) / 2),
  width,
  height,
});

/** Where a window of this size stands in the middle of the console's screen. */
export const overConsole = async (size: { width: number; height: number }): Promise<Partial<Rectangle>> => {
  const area = await consoleArea();
  return area ? centred(area, size) : size;
};

export const storedVenueChoice = (): VenueChoice | null =>
  parseVenueChoice(
    row<{ venue_display: string | null }>('SELECT venue_display FROM general_settings LIMIT 1')?.venue_display,
  );

/** Which screen the room sees, as things are plugged in now. */
export const venueDisplay = async (): Promise<VenuePick> =>
  pickVenueDisplay(await desktop.displays(), await consoleDisplayId(), storedVenueChoice());

interface Place {
  /** Whether it is a screen of the room's own. */
  onVenueDisplay: boolean;
  bounds: Partial<Rectangle>;
  state?: 'fullscreen';
}

/** Where a window for the room goes: full screen on the venue's screen, or as a window beside the console. */
export const placeForTheRoom = async (inset = 0): Promise<Place> => {
  const { display } = await venueDisplay();
  const size = { width: 800, height: 600 };
  if (display) {
    const { x, y } = display.bounds;
    return { onVenueDisplay: true, bounds: { x: x + inset, y: y + inset, ...size }, state: 'fullscreen' };
  }
  console.log('No second screen: opening as a window on this screen');
  return { onVenueDisplay: false, bounds: await overConsole(size) };
};
