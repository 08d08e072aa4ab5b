/** What a window really shows, picture by picture, as the browser presents it. */
import { setTimeout as delay } from 'node:timers/promises';
import type { Page } from 'playwright-core';
import { openPage } from './browser.ts';
import { until } from './until.ts';

export interface Place {
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly height: number;
}

/** A place of the window at one moment: its colours from the top left corner to the bottom right one. */
interface Look {
  /** The time of day, in milliseconds. */
  readonly at: number;
  readonly colours: readonly number[];
}

export interface Change {
  /** When the new look stood. */
  readonly at: number;
  /** Pictures that were neither the old look nor the new one. */
  readonly between: number;
}

/** Far more than the same look differs by from one compressed picture to the next. */
const DIFFERENT = 24;
/** A look that stands this long is the last one. */
const STANDS_MS = 400;

const areAlike = (one: Look, other: Look) =>
  one.colours.every((colour, index) => Math.abs(colour - (other.colours[index] ?? 0)) < DIFFERENT);

/** Runs in a page of its own: the one that is filmed has its own work. */
const COLOURS_OF = `async (pictures, windowWidth, { x, y, width, height }) => {
  const [columns, rows] = [12, 16];
  const surface = new OffscreenCanvas(columns, rows).getContext('2d', { willReadFrequently: true });
  surface.imageSmoothingQuality = 'high';
  const colours = [];
  for (const picture of pictures) {
    const bitmap = await createImageBitmap(new Blob([Uint8Array.fromBase64(picture)]));
    const part = [x, y, width, height].map((length) => (length * bitmap.width) / windowWidth);
    surface.drawImage(bitmap, ...part, 0, 0, columns, rows);
    colours.push([...surface.getImageData(0, 0, columns, rows).data]);
  }
  return colours;
}`;

export const film = async (page: Page) => {
  const darkroom = await openPage();
  const windowWidth = await page.evaluate<number>('innerWidth');
  const session = await page.context().newCDPSession(page);
  let shown: { at: number; picture: string }[] = [];
  session.on('Page.screencastFrame', ({ data, metadata, sessionId }) => {
    shown.push({ at: (metadata.timestamp ?? 0) * 1000, picture: data });
    session.send('Page.screencastFrameAck', { sessionId }).catch(() => {});
  });
  await session.send('Page.startScreencast', { format: 'jpeg', quality: 80 });
  await until(() => shown[0], 'the first picture of the window');

  const looksOf = async (place: Place): Promise<Look[]> => {
    shown.sort((one, other) => one.at - other.at);
    const taken = [...shown];
    const values = [taken.map(({ picture }) => picture), windowWidth, place].map((value) => JSON.stringify(value));
    const colours = await darkroom.evaluate<number[][]>(`(${COLOURS_OF})(${values})`);
    return taken.map(({ at }, index) => ({ at, colours: colours[index] ?? [] }));
  };

  return {
    /** Does something by which a place of the window changes, and waits until it has. */
    changeBy: async (act: () => Promise<unknown>, place: Place): Promise<Change> => {
      shown = shown.slice(-1);
      await act();
      return until(async () => {
        await delay(STANDS_MS);
        const looks = await looksOf(place);
        const [old, now] = [looks[0], looks.at(-1)];
        if (!old || !now || areAlike(old, now)) return;
        const { at } = looks[looks.findLastIndex((look) => !areAlike(look, now)) + 1] ?? now;
        if (Date.now() - at < STANDS_MS) return;
        return { at, between: looks.filter((look) => !areAlike(look, old) && !areAlike(look, now)).length };
      }, 'another look of the window');
    },
  };
};
