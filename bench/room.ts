// Songs on the host's laptop and on the projector, through a whole night's way: how far apart the two pictures are, against
// the time of one frame.
import '../test/support/user-data.ts';

import { setTimeout as delay } from 'node:timers/promises';
import type { Page } from 'playwright-core';
import { closeConnection } from '../main/database/index.ts';
import { createAccount, startApplication } from '../test/support/application.ts';
import { openTestDatabase } from '../test/support/database.ts';
import { openTestLibrary } from '../test/support/media-library.ts';
import { addPlaylist } from '../test/support/playlist.ts';
import { recordSong } from '../test/support/recorded-song.ts';
import { median } from '../test/support/timing.ts';
import { testFolder } from '../test/support/user-data.ts';

const LIMIT = 1;
const FRAME_MS = 40;
const SONGS = 8;
const SONG_SECONDS = 20;
const WATCHED_SECONDS = 5;
/** What a player needs to get going. */
const STARTING_MS = 500;

/** The time of day and a playing song's own time, both in milliseconds. */
type Sample = [now: number, song: number];

const prepareNight = async () => {
  openTestDatabase();
  openTestLibrary();
  addPlaylist('hits', await recordSong(SONG_SECONDS), [...Array(SONGS).keys()]);
  closeConnection();
};

/** Looks many times a second where the page's song is: the first video, as another one waits behind it. */
const WATCH = `
  globalThis.samples = [];
  setInterval(() => {
    const { paused, seeking, readyState, currentTime } = document.querySelector('video');
    if (!paused && !seeking && readyState > 2) samples.push([performance.timeOrigin + performance.now(), currentTime * 1000]);
  }, 20);`;

const takeSamples = (page: Page) => page.evaluate<Sample[]>('samples.splice(0)');

/** How far the room is behind the console, from the moment at which both have got going. */
const delays = (host: Sample[], room: Sample[]) => {
  const started = (host[0]?.[0] ?? Number.NaN) + STARTING_MS;
  return room.flatMap(([now, song]) => {
    const [then, heard] = host.findLast(([then]) => then <= now) ?? [];
    return now > started && then && heard ? [heard + now - then - song] : [];
  });
};

await prepareNight();
const application = await startApplication({ data: testFolder });
const apart: number[] = [];
try {
  const page = await application.window('/dist/index.html');
  await createAccount(page);
  await page.getByRole('link', { name: 'Play Game' }).click();
  await page.getByRole('combobox', { name: 'Playlist' }).selectOption('hits');
  await page.getByRole('button', { name: 'Open Game Window' }).first().click();
  const room = await application.window('game-broadcast');
  await page.getByRole('button', { name: 'Start Game' }).click();
  await Promise.all([page.evaluate(WATCH), room.evaluate(WATCH)]);
  for (let song = 0; song < SONGS; song += 1) {
    await delay(WATCHED_SECONDS * 1000);
    const found = delays(await takeSamples(page), await takeSamples(room));
    apart.push(...found.map(Math.abs));
    await page.getByRole('button', { name: 'Next', exact: true }).click();
    await Promise.all([takeSamples(page), takeSamples(room)]);
  }
} finally {
  await application.stop();
}

const ratio = median(apart) / FRAME_MS;
console.log(
  `room behind console: ${ratio.toFixed(2)} (${LIMIT}); ${median(apart).toFixed(1)} ms, a frame ${FRAME_MS} ms`,
);
process.exit(ratio < LIMIT ? 0 : 1);
