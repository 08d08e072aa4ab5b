/** The windows of the phone game, which stand beside the console. Where the host has moved one, it comes again. */
import { isDeepStrictEqual } from 'node:util';
import { type SidePage, sidePlace } from '../../lib/shell/side-place.ts';
import { type AppWindow, desktop, type Rectangle } from '../shell/index.ts';
import { openAboveConsole, revealed } from './above-console.ts';
import { consoleArea } from './venue.ts';

const LOOKS_EVERY_MS = 1000;

/** Where the host has put them. */
const chosen = new Map<SidePage, Rectangle>();

/** Nothing tells when a window is moved. One that has just appeared may be shifted by its frame, which is no choice of the host's. */
const followHost = async (page: SidePage, window: AppWindow, asked: Rectangle) => {
  await revealed(window);
  if (window.closed) return;
  let first: Rectangle | undefined;
  const look = async () => {
    const now = await window.bounds();
    first ??= now;
    if (isDeepStrictEqual(now, first)) return;
    const { x, y, width, height } = now;
    chosen.set(page, {
      x: asked.x + x - first.x,
      y: asked.y + y - first.y,
      width: asked.width + width - first.width,
      height: asked.height + height - first.height,
    });
  };
  const looking = setInterval(() => look().catch(() => {}), LOOKS_EVERY_MS).unref();
  window.once('closed', () => clearInterval(looking));
};

const holds = (area: Rectangle, { x, y, width, height }: Rectangle) =>
  x >= area.x && y >= area.y && x + width <= area.x + area.width && y + height <= area.y + area.height;

const placeFor = async (page: SidePage): Promise<Rectangle | undefined> => {
  const place = chosen.get(page);
  // A screen may have gone since, or become smaller.
  if (place && (await desktop.displays()).some(({ workArea }) => holds(workArea, place))) return place;
  const area = await consoleArea();
  return area && sidePlace(page, area);
};

export const openBesideConsole = async (page: SidePage): Promise<AppWindow> => {
  const bounds = await placeFor(page);
  const window = await openAboveConsole(page, { bounds });
  if (bounds) followHost(page, window, bounds);
  return window;
};
