/** The windows of the phone game, which stand beside the console. Where the host has moved one, it comes again. */
import { isDeepStrictEqual } from 'node:util';
import { overlap, type SidePage, sidePlace } from '../../lib/shell/side-place.ts';
import { type AppWindow, desktop, type Rectangle } from '../shell/index.ts';
import { openAboveConsole, revealed } from './above-console.ts';
import { consoleArea } from './venue.ts';

const LOOKS_EVERY_MS = 1000;

/** Where the host has put them. */
const chosen = new Map<SidePage, Rectangle>();

const OTHER = { requests: 'bingo-calls', 'bingo-calls': 'requests' } as const;
const opened = new Map<SidePage, AppWindow>();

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

/** Where the host wants it, unless the other one stands there: neither covers the other. */
const placeFor = async (page: SidePage): Promise<Rectangle | undefined> => {
  const other = opened.get(OTHER[page]);
  const taken = other?.closed === false ? await other.bounds() : null;
  const area = await consoleArea();
  const place = chosen.get(page);
  const places = area ? [sidePlace(page, area), sidePlace(OTHER[page], area)] : [];
  // A screen may have gone since, or become smaller.
  if (place && (await desktop.displays()).some(({ workArea }) => holds(workArea, place))) places.unshift(place);
  return places.find((place) => !taken || !overlap(place, taken)) ?? places[0];
};

export const openBesideConsole = async (page: SidePage): Promise<AppWindow> => {
  const bounds = await placeFor(page);
  const window = await openAboveConsole(page, { bounds });
  opened.set(page, window);
  if (bounds) followHost(page, window, bounds);
  return window;
};
