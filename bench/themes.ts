// The theme editors with the largest pictures a theme can have: how soon after the pause in the editing the paper preview is
// fitted and painted, against its page loaded alone; how soon the phone preview follows a slider, against the same card
// without the editor. Nothing but the old preview and the new one may be seen meanwhile, and the core has to answer.
import '../test/support/user-data.ts';

import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { setTimeout as delay } from 'node:timers/promises';
import { pathToFileURL } from 'node:url';
import type { Locator, Page } from 'playwright-core';
import { classicCopy, type PrintHalf } from '../lib/vendor/card-theme/index.ts';
import { renderThemePreview } from '../main/cards/theme-previews.ts';
import { closeConnection } from '../main/database/index.ts';
import { insertTheme } from '../main/themes/write-themes.ts';
import { createAccount, startApplication } from '../test/support/application.ts';
import { openPage } from '../test/support/browser.ts';
import { openTestDatabase } from '../test/support/database.ts';
import { film, type Place } from '../test/support/film.ts';
import { noisePng } from '../test/support/noise-picture.ts';
import { median } from '../test/support/timing.ts';
import { until } from '../test/support/until.ts';
import { testFolder } from '../test/support/user-data.ts';

const LIMIT = 1.5;
const HELD_AT_MOST_MS = 50;
const PAUSE_MS = 200;
const PREVIEWS = 9;
const MOVES = 31;
const SHEET = { width: 794, height: 1123 };

/** Dark all over, so that a flash of white shows. */
const darkTheme = () => {
  const { print } = classicCopy();
  const dark: PrintHalf = {
    ...print,
    card: { ...print.card, bgOpacity: 0, image: 'cardBg' },
    cell: { bg: '#400000', bgOpacity: 0.9 },
    logo: { image: 'logo' },
    free: { ...print.free, image: 'freeSpace' },
  };
  for (const part of ['header', 'number', 'artist', 'title'] as const) dark[part].color = '#ffffff';
  return { name: 'Largest', digital: null, print: dark };
};

const picture = () => ({ mime: 'image/png', data: Uint8Array.from(noisePng(2000, 1850, 2)) });

openTestDatabase();
const theme = insertTheme(darkTheme(), { cardBg: picture(), logo: picture(), freeSpace: picture() });

/** The previewed page with all that it shows, as it prints. */
const writeWholePage = async () => {
  const preview = await renderThemePreview({ theme });
  if (!preview.success) throw new Error(preview.message);
  let { html } = preview;
  for (const [name, bytes] of Object.entries(preview.parts)) html = html.replaceAll(name, bytes.toBase64());
  const path = join(testFolder, 'page.html');
  writeFileSync(path, html);
  return pathToFileURL(path).href;
};
const wholePage = await writeWholePage();
closeConnection();

const placeOf = async (shown: Locator): Promise<Place> => {
  const place = await shown.boundingBox();
  if (!place) throw new Error('The preview is not there');
  return place;
};

interface Seen {
  /** Each from the host's input to the new look. */
  readonly times: readonly number[];
  /** Pictures that were neither the look before nor the one after. */
  readonly flashes: number;
}

const watchChanges = async (page: Page, place: Place, changes: readonly (() => Promise<unknown>)[]): Promise<Seen> => {
  await page.evaluate(`for (const type of ['keydown', 'input']) {
    addEventListener(type, ({ timeStamp }) => { globalThis.begun ??= performance.timeOrigin + timeStamp; }, true);
  }`);
  const camera = await film(page);
  const times: number[] = [];
  let flashes = 0;
  for (const change of changes) {
    await page.evaluate('globalThis.begun = undefined');
    const { at, between } = await camera.changeBy(change, place);
    times.push(at - (await page.evaluate<number>('begun')));
    flashes += between;
  }
  return { times, flashes };
};

/** In a window that shows it as small as the editor does. */
const timePageAlone = async (scale: number) => {
  const page = await openPage({ ...SHEET, deviceScaleFactor: scale });
  const camera = await film(page);
  const times: number[] = [];
  for (let load = 0; load < PREVIEWS; load++) {
    const asked = Date.now();
    const { at } = await camera.changeBy(() => page.goto(wholePage), { x: 0, y: 0, ...SHEET });
    times.push(at - asked);
    await camera.changeBy(() => page.goto('about:blank'), { x: 0, y: 0, ...SHEET });
  }
  await page.close();
  return times;
};

const cardOn = (page: Page) => page.getByRole('img', { name: 'How a phone will look' });

/** The slider goes from one end to the other, where a change can be seen. */
const moveSlider = async (page: Page) => {
  const moves = Array.from({ length: MOVES }, (_, index) => () => page.keyboard.press(index % 2 ? 'End' : 'Home'));
  return watchChanges(page, await placeOf(cardOn(page)), moves);
};

/** The card as it is in the editor on a page of its own, whose slider only changes the styles that differ. */
const moveCardAlone = async (editor: Page) => {
  const stylesAt = async (end: string) => {
    await editor.keyboard.press(end);
    return cardOn(editor).evaluate((card) => [...card.querySelectorAll('*')].map((part) => part.getAttribute('style')));
  };
  const ends = [await stylesAt('Home'), await stylesAt('End')];
  const looks = await editor.locator('style').evaluateAll((styles) => styles.map((style) => style.outerHTML).join(''));
  const page = await openPage();
  await page.setContent(
    `${looks}<input type="range" value="100">${await cardOn(editor).evaluate((card) => card.outerHTML)}`,
  );
  await page.evaluate(`{
    const ends = ${JSON.stringify(ends)};
    const parts = document.querySelectorAll('[role=img] *');
    const slider = document.querySelector('input');
    slider.focus();
    slider.oninput = () => {
      const [now, before] = slider.value > 50 ? [ends[1], ends[0]] : ends;
      now.forEach((style, index) => { if (style !== before[index]) parts[index].style.cssText = style; });
    };
  }`);
  const seen = await moveSlider(page);
  await page.close();
  return seen;
};

const application = await startApplication({
  data: testFolder,
  environment: { NODE_OPTIONS: `--import=${pathToFileURL(join(import.meta.dirname, '../test/support/held-core.ts'))}` },
});
/** How long the core was held since this was last asked. */
const heldFor = async () => {
  const already = application.log().length;
  application.kill('SIGUSR2');
  const said = await until(
    () =>
      application
        .log()
        .slice(already)
        .match(/Held for ([\d.]+) ms/),
    'the core',
  );
  return Number(said[1]);
};

const run = async () => {
  const page = await application.window('/dist/index.html');
  await createAccount(page);
  await page.getByRole('link', { name: 'Card Themes' }).click();
  await page.getByText('All text fits at its set size').waitFor();
  await heldFor();
  await page.getByRole('button', { name: 'Largest' }).click();
  await page.getByText('This theme has a background picture').waitFor();
  // Two sheets lie there until the new one is seen.
  await delay(500);
  await page.waitForFunction(`document.querySelectorAll('iframe').length === 1`);
  const squares = page.locator('section').filter({ has: page.getByRole('heading', { name: /^Squares/ }) });

  const sheet = await placeOf(page.getByTitle('Card preview'));
  const colour = squares.getByLabel('Square colour, as a hex colour');
  const colours = Array.from({ length: PREVIEWS }, (_, index) => (index % 2 ? '#400000' : '#000060'));
  const paper = await watchChanges(
    page,
    sheet,
    colours.map((value) => () => colour.fill(value)),
  );
  const heldByPaper = await heldFor();

  const yes = page.getByRole('button', { name: 'Yes' });
  await page.getByRole('button', { name: 'Digital' }).click();
  await yes.click();
  await page.getByRole('button', { name: 'Match the paper half' }).click();
  await yes.click();
  await page.getByText('Matched to the paper half').waitFor();
  await squares.getByRole('slider').focus();
  await heldFor();
  const phone = await moveSlider(page);
  return {
    paper,
    phone,
    held: Math.max(heldByPaper, await heldFor()),
    pageAlone: await timePageAlone(sheet.width / SHEET.width),
    cardAlone: await moveCardAlone(page),
  };
};

const { paper, phone, held, pageAlone, cardAlone } = await run().finally(application.stop);

const report = (name: string, own: number, alone: number) => {
  const ratio = own / alone;
  console.log(`${name}: ${ratio.toFixed(2)} (${LIMIT}); ${own.toFixed(0)} ms, alone ${alone.toFixed(0)} ms`);
  return ratio <= LIMIT;
};
const flashes = paper.flashes + phone.flashes;
const kept = [
  report('paper preview after the pause', median(paper.times) - PAUSE_MS, median(pageAlone)),
  report('phone preview behind a slider', median(phone.times), median(cardAlone.times)),
  held <= HELD_AT_MOST_MS,
  flashes === 0,
];
console.log(
  `the core was held for ${held.toFixed(0)} ms (${HELD_AT_MOST_MS}) at most; ${flashes} flashes (0) between two previews`,
);
process.exit(kept.every(Boolean) ? 0 : 1);
