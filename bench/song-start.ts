// From the press of Start or Next to the song's first moving picture on the console, with its sound, and on the Game Window:
// against one plain video element that plays the same file from the same second in the same browser.
import '../test/support/user-data.ts';

import { setTimeout as delay } from 'node:timers/promises';
import type { Page } from 'playwright-core';
import { closeConnection, run } from '../main/database/index.ts';
import { createAccount, startApplication } from '../test/support/application.ts';
import { openTestDatabase } from '../test/support/database.ts';
import { openTestLibrary } from '../test/support/media-library.ts';
import { addPlaylist } from '../test/support/playlist.ts';
import { recordSong } from '../test/support/recorded-song.ts';
import { median } from '../test/support/timing.ts';
import { until } from '../test/support/until.ts';
import { testFolder } from '../test/support/user-data.ts';

const LIMIT = 1.3;
const GAMES = 5;
const SONGS = 4;
const START_SECONDS = 5;
/** A song plays a while before the host goes on, and a computer comes to rest before a plain element is timed. */
const REST_MS = 1500;

openTestDatabase();
openTestLibrary();
run('UPDATE game_settings SET fade_in_fade_out = 0, sound_effects = 0');
const files = addPlaylist('hits', await recordSong(15), Array(SONGS).fill(START_SECONDS));
closeConnection();

/** Notes in a window when the press came and when the first picture of a song that plays was shown. */
const WATCH = `
  globalThis.pressed = globalThis.shown = null;
  addEventListener('keydown', ({ timeStamp }) => {
    shown = null;
    pressed = performance.timeOrigin + timeStamp;
  }, true);
  addEventListener('playing', ({ target }) => target.requestVideoFrameCallback((_now, { presentationTime }) => {
    shown ??= performance.timeOrigin + presentationTime;
  }), true);`;

/** How long after the press both windows show the song that it started. */
const timePress = async (key: string, page: Page, room: Page) => {
  await room.evaluate('shown = null');
  await page.keyboard.press(key);
  const [pressed, inConsole, inRoom] = await Promise.all([
    page.evaluate<number>('pressed'),
    ...[page, room].map((window) => until(() => window.evaluate<number>('shown'), 'the song')),
  ]);
  return Math.max(inConsole ?? 0, inRoom ?? 0) - pressed;
};

/** The file from its start on, in an element that does nothing else. */
const timePlain = (page: Page, file: string) =>
  page.evaluate<number>(`(async () => {
    const url = await coreAPI.system.getFileURL(${JSON.stringify(file)});
    const video = document.createElement('video');
    document.querySelector('main').append(video);
    const begun = performance.now();
    video.src = url;
    video.currentTime = ${START_SECONDS};
    video.play();
    await new Promise((done) => video.addEventListener('playing', done, { once: true }));
    const shown = await new Promise((done) =>
      video.requestVideoFrameCallback((_now, { presentationTime }) => done(presentationTime)));
    video.remove();
    video.removeAttribute('src');
    video.load();
    return shown - begun;
  })()`);

const application = await startApplication({ data: testFolder });
const presses: Record<'Start' | 'Next', number[]> = { Start: [], Next: [] };
const plain: number[] = [];
try {
  const page = await application.window('/dist/index.html');
  await createAccount(page);
  await page.getByRole('link', { name: 'Play Game' }).click();
  await page.getByRole('heading', { name: 'Before you start' }).waitFor();
  await page.evaluate(WATCH);
  for (let game = 0; game < GAMES; game++) {
    for (const file of files) {
      await delay(REST_MS / 3);
      plain.push(await timePlain(page, file));
    }
    await page.getByRole('combobox', { name: 'Playlist' }).selectOption('hits');
    await page.getByRole('heading', { name: `Queue (${SONGS})` }).waitFor();
    await page.getByRole('button', { name: 'Open Game Window' }).first().click();
    const room = await application.window('game-broadcast');
    await page.getByRole('button', { name: 'Close Game Window' }).waitFor();
    await room.evaluate(WATCH);
    await delay(REST_MS);
    presses.Start.push(await timePress('s', page, room));
    for (let next = 1; next < SONGS; next++) {
      await delay(REST_MS);
      presses.Next.push(await timePress('n', page, room));
    }
    await page.keyboard.press('s');
    await page.getByRole('alertdialog').getByRole('button', { name: 'Stop Game' }).click();
    await page.getByRole('button', { name: 'Start Game' }).waitFor();
  }
} finally {
  await application.stop();
}

for (const [press, times] of Object.entries(presses)) {
  const ratio = median(times) / median(plain);
  console.log(
    `${press} to the song on both screens: ${ratio.toFixed(2)} (${LIMIT}); ${median(times).toFixed(0)} ms, a plain element ${median(plain).toFixed(0)} ms`,
  );
  if (!(ratio <= LIMIT)) process.exitCode = 1;
}
process.exit();
