/*
 * Plays a paper game in the console and the broadcast window and follows the queue, the played
 * list and the history. The tests build on each other through `app` and `page`: the second
 * replaces both after a kill, the third needs the game that it leaves running, and the last closes
 * it. Playlists are written straight to the database before the application starts on the same
 * folder. The user-data import comes first because modules are evaluated in order, so its effects
 * are in place before the database module loads.
 */
import '../support/user-data.ts';

import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import type { Page } from 'playwright-core';
import type { ConsoleAPI } from '../../lib/common/bridge/index.ts';
import { closeConnection } from '../../main/database/index.ts';
import { type Application, createAccount, startApplication } from '../support/application.ts';
import { openTestDatabase } from '../support/database.ts';
import { openTestLibrary, PLAYABLE, sound } from '../support/media-library.ts';
import { addPlaylist } from '../support/playlist.ts';
import { until } from '../support/until.ts';
import { testFolder } from '../support/user-data.ts';

/**
 * Where the songs of `Short` begin. Their sound is made 2 + 4 = 6 long, which leaves 4 to play, so
 * three songs can run through within the test.
 */
const START_SECONDS = 2;

let app: Application;
let page: Page;

/**
 * Assigns the shared variables, so later tests work with the copy started last. It stops at the
 * first page and callers follow the link to the game themselves, because the first of them has to
 * create the account in between.
 */
const openPlayGame = async () => {
  app = await startApplication({ data: testFolder });
  page = await app.window('/dist/index.html');
};

before(async () => {
  openTestDatabase();
  openTestLibrary();
  addPlaylist('Short', sound(START_SECONDS + 4, PLAYABLE), Array(3).fill(START_SECONDS));
  // Long enough that the tests on this playlist move on by a key or button and not because a song
  // ended.
  addPlaylist('Long', sound(60, PLAYABLE), Array(8).fill(0));
  // Gives up the test's own connection before the application opens the same database.
  closeConnection();
  await openPlayGame();
  await createAccount(page);
  await page.getByRole('link', { name: 'Play Game' }).click();
});
// `app` is read when the hook runs, so this stops the latest copy and not the one from `before`.
after(() => app.stop());

/**
 * The callback runs in the page and can't see this scope, so `list` is handed over as an argument.
 * `getPlayed` answers with the latest song first, which the comparisons below rely on.
 */
const titles = (list: 'getQueue' | 'getPlayed') =>
  page.evaluate(async (list) => {
    const { game } = (globalThis as unknown as { coreAPI: ConsoleAPI }).coreAPI;
    return (await game[list]()).map(({ title }) => title);
  }, list);

const games = () =>
  page.evaluate(async () => {
    const { history } = (globalThis as unknown as { coreAPI: ConsoleAPI }).coreAPI;
    return (await history.list()).map(({ id }) => id);
  });

const load = async (playlist: string, songs: number) => {
  await page.getByRole('combobox', { name: 'Playlist' }).selectOption(playlist);
  await page.getByRole('heading', { name: `Queue (${songs})` }).waitFor();
};

/** What a window's video has played of its songs: by title, from which second, and whether it was heard. */
const WATCH = `
  globalThis.heard = [];
  addEventListener('playing', ({ target: video }) => {
    const title = decodeURIComponent(video.src).match(/([^/]+)\\.mp4/)[1];
    if (heard.at(-1)?.title !== title) heard.push({ title, from: Math.floor(video.currentTime), muted: video.muted });
  }, true);`;

interface Heard {
  title: string;
  from: number;
  muted: boolean;
}

test('three songs play through untouched, on both screens, with sound from the console alone', async () => {
  await load('Short', 3);
  const songs = await titles('getQueue');
  await page.getByRole('button', { name: 'Open Game Window' }).first().click();
  const room = await app.window('game-broadcast');
  await page.getByRole('button', { name: 'Close Game Window' }).waitFor();
  // Has to be in place in both windows before the game starts, or the first song would be missed.
  // The listener captures because media events don't bubble, and it skips a repeated `playing` of
  // the same title, as after a stall.
  await Promise.all([page.evaluate(WATCH), room.evaluate(WATCH)]);
  await page.keyboard.press('s');
  const heardIn = (window: Page) => window.evaluate<Heard[]>('heard');
  await until(async () => (await titles('getPlayed')).length === 3, 'the third song');
  await page.getByText('Queue: 0 · Played: 3').waitFor();
  // A song counts as played once it has begun: `s` alone leads to `Played (1)` in the next test.
  // The end of the third song therefore needs a wait of its own, for the video to lose its `src`.
  await until(() => page.evaluate(`!document.querySelector('video').hasAttribute('src')`), 'its end');

  assert.deepEqual((await titles('getPlayed')).reverse(), songs);
  assert.deepEqual(
    await heardIn(page),
    songs.map((title) => ({ title, from: START_SECONDS, muted: false })),
  );
  // The second at which the room's video began is left out of the comparison; titles, order and
  // muting must match.
  assert.deepEqual(
    (await heardIn(room)).map(({ title, muted }) => ({ title, muted })),
    songs.map((title) => ({ title, muted: true })),
  );
  assert.equal(await page.getByRole('button', { name: 'Stop Game' }).count(), 1, 'the game rests started');

  // The key that started the game now asks whether to stop it. The game has to be stopped here, as
  // the next test loads another playlist.
  await page.keyboard.press('s');
  await page.getByRole('alertdialog').getByRole('button', { name: 'Stop Game' }).click();
  await page.getByRole('button', { name: 'Start Game' }).waitFor();
});

test('a night that is cut off goes on with the unplayed songs in their order, in the same game', async () => {
  await load('Long', 8);
  // Makes the order differ from the playlist's, so a resume that rebuilt the queue from the
  // playlist would be noticed.
  await page.getByRole('button', { name: 'Shuffle the queue' }).click();
  await page.keyboard.press('s');
  await page.getByRole('heading', { name: 'Played (1)' }).waitFor();
  await page.keyboard.press('n');
  await page.getByRole('heading', { name: 'Played (2)' }).waitFor();
  // The state just before the kill: 2 played and 6 left. Together they must be 8 different titles,
  // so none was lost or doubled by shuffling and skipping.
  const [left, played, before] = [await titles('getQueue'), await titles('getPlayed'), await games()];
  assert.equal(new Set([...left, ...played]).size, 8);

  app.kill('SIGKILL');
  await app.ended;
  await openPlayGame();
  await page.getByRole('link', { name: 'Play Game' }).click();
  await page.getByRole('button', { name: 'Resume' }).click();
  await page.getByRole('heading', { name: 'Queue (6)' }).waitFor();
  await page.keyboard.press('s');
  await page.getByRole('heading', { name: 'Played (3)' }).waitFor();
  // Starting again plays the head of the saved queue: `left[0]` goes to the front of the played
  // list, which makes 3, and the other 5 stay in order. An unchanged list of ids shows that no
  // second game was recorded.
  assert.deepEqual(await titles('getPlayed'), [left[0], ...played]);
  assert.deepEqual(await titles('getQueue'), left.slice(1));
  assert.deepEqual(await games(), before);
});

test('a game that is under way goes on after Player Passes are switched', async () => {
  // Read from the running game and not assumed, so the expected heading is one more than whatever
  // the tests before have left.
  const played = (await titles('getPlayed')).length;
  await page.getByRole('link', { name: 'Settings' }).click();
  await page.getByRole('button', { name: 'Leave anyway' }).click();
  await page.getByRole('checkbox', { name: 'Let players claim a Player Pass' }).click();
  await page.getByRole('link', { name: 'Players', exact: true }).waitFor();
  await page.getByRole('link', { name: 'Play Game' }).click();
  // Without `exact`, the name would match any button whose name contains the word.
  await page.getByRole('button', { name: 'Next', exact: true }).click();
  await page.getByRole('heading', { name: `Played (${played + 1})` }).waitFor();
});

test('whoever closes the console in the middle of a game is asked first, and ends it for the room as well', async () => {
  // Left to the application, as a host would see it.
  page.on('dialog', () => {});
  const question = page.getByRole('alertdialog', { name: 'Leave the game?' });
  // With `runBeforeUnload`, `close` doesn't wait for the page to go, so the page can still be
  // asked and used afterwards.
  await page.close({ runBeforeUnload: true });
  await question.getByRole('button', { name: 'Stay' }).click();
  await question.waitFor({ state: 'detached' });
  await page.getByRole('button', { name: 'Pause' }).waitFor();

  await page.close({ runBeforeUnload: true });
  // Opens the room's window while the question is pending, so that leaving has to end more than
  // the console before the process can exit with 0.
  await page.evaluate('coreAPI.game.startWindow()');
  await question.getByRole('button', { name: 'Leave anyway' }).click();
  assert.equal((await app.ended).code, 0);
});
