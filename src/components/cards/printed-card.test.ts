/*
 * Renders cards in a real browser page and measures, from a screenshot, where the text lies in its
 * squares. For each grid size the test sets the page, takes the picture, then has gapsIn scan the
 * pixels inside the browser and return one pair of distances for each square. Distances are in
 * points, so the scale given to gapsIn must match the one the screenshot was taken at.
 */
import assert from 'node:assert/strict';
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { test } from 'node:test';
import { renderCardsHtml } from '../../../lib/vendor/card-page/index.ts';
import { openPage } from '../../../test/support/browser.ts';

const PIXELS_PER_POINT = 8;
const arimo = readFileSync(join(import.meta.dirname, '../../../assets/fonts/Arimo-Regular.ttf')).toString('base64');

/** Runs in a page: the ink of each square of a picture, as its distances from the square's upper and lower line in points. */
const gapsIn = async ([picture, size, height, scale]: readonly [string, number, number, number]) => {
  const image = await createImageBitmap(await (await fetch(`data:image/png;base64,${picture}`)).blob());
  const canvas = new OffscreenCanvas(image.width, image.height).getContext('2d') as OffscreenCanvasRenderingContext2D;
  canvas.drawImage(image, 0, 0);
  const width = (595.28 - 30) / size;
  return Array.from({ length: size * size }, (_, square) => {
    // Three points are left out at each side, here and in the width below, so that the upright
    // lines are not taken for text.
    const left = Math.round((15 + (square % size) * width + 3) * scale);
    const top = Math.round((85 + Math.floor(square / size) * height) * scale);
    const wide = Math.round((width - 6) * scale);
    const rows: number[] = [];
    // The lines themselves are half a point wide, a quarter on this side.
    for (let y = Math.round(0.5 * scale); y < (height - 0.5) * scale; y += 1) {
      // Reads one row of pixels at a time; a row counts as ink once the red value of one pixel
      // falls below 128.
      const { data } = canvas.getImageData(left, top + y, wide, 1);
      if (data.some((value, i) => i % 4 === 0 && value < 128)) rows.push(y / scale);
    }
    // A square without ink yields 0 above and its full height below, such as 0 and 104, which
    // fails both assertions.
    return [rows[0] ?? 0, height - (rows.at(-1) ?? 0)] as const;
  });
};

test('text stands in the middle of its square, and clear of its lines however full that is', async () => {
  // A point is 96/72 CSS pixels, so a factor of 8 × 72 / 96 = 6 gives 8 picture pixels to the
  // point.
  const page = await openPage({ deviceScaleFactor: (PIXELS_PER_POINT * 72) / 96, height: 600 });
  for (const [size, height] of [
    [3, 104],
    [4, 78],
    [5, 62],
  ] as const) {
    // Without letters below the line, and long enough to be set smaller in every second square.
    const long = 'LONG WORDS THAT FILL THE WHOLE OF THE BOX '.repeat(3);
    const cell = (_: unknown, i: number) => ({ id: `${i}`, artist: 'HEAVEN', title: i % 2 ? long : 'HELL' });
    const grid = Array.from({ length: size }, () => Array.from({ length: size }, cell));
    await page.setContent(
      renderCardsHtml({
        cards: [{ cardNumber: 1, grid }],
        content: { displayOption: 'Artist - Title' },
        assets: { fonts: { regular: `data:font/ttf;base64,${arimo}` } },
      }),
    );
    await page.evaluate('__cardsReady');
    const picture = (await page.screenshot()).toString('base64');
    await page.goto('about:blank');
    for (const [above, below] of await page.evaluate(gapsIn, [picture, size, height, PIXELS_PER_POINT] as const)) {
      // Half the difference is how far the text is off centre: 10 above and 10.5 below is 0.25,
      // just allowed.
      assert.ok(Math.abs(above - below) / 2 <= 0.25, `${size} x ${size}: ${above} pt above, ${below} pt below`);
      assert.ok(Math.min(above, below) >= 1, `${size} x ${size}: ${above} pt above, ${below} pt below`);
    }
  }
});
