/*
 * Keeps one game running in two windows of the app against a sandbox server, and checks that new
 * songs keep beginning while requests and connections fail in one way after another. `before`
 * fills the database, signs in and starts the game; from then on each window notes the titles it
 * plays, and the test sets a fault, waits until it is met and waits for more titles. The sandbox's
 * switches, the list of requests and the game carry over from step to step, so the order of the
 * steps matters.
 */
import '../support/user-data.ts';

import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import type { Page } from 'playwright-core';
import { closeConnection, run } from '../../main/database/index.ts';
import { type Fault, type Sandbox, startSandbox } from '../../sandbox/server.ts';
import { type Application, createAccount, startApplication } from '../support/application.ts';
import { openTestDatabase } from '../support/database.ts';
import { openTestLibrary, PLAYABLE, sound } from '../support/media-library.ts';
import { addPlaylist } from '../support/playlist.ts';
import { until } from '../support/until.ts';
import { testFolder } from '../support/user-data.ts';

const SONGS = 100;

let sandbox: Sandbox;
let app: Application;
let page: Page;
let room: Page;
/**
 * The paths that the sandbox was asked for. `playsThrough` empties it, so that a path found there
 * came after its fault was set.
 */
const asked: string[] = [];

/** Keeps what a window's video plays, by title. */
const WATCH = `
  globalThis.heard = [];
  addEventListener('playing', ({ target: video }) => {
    const title = decodeURIComponent(video.src).match(/([^/]+)\\.mp4/)[1];
    if (heard.at(-1) !== title) heard.push(title);
  }, true);`;

/**
 * `heard` exists only once `WATCH` has run in that window.
 */
const heardIn = (window: Page) => window.evaluate<string[]>('heard');

/** Two more songs begin on both screens. The room's may lack one that was over before a busy computer had shown it. */
const playsOn = async (what: string) => {
  // Counts from the moment of the call: a window that has heard 7 titles must get to 9.
  const goesOn = async (window: Page) => {
    const from = (await heardIn(window)).length;
    return until(async () => (await heardIn(window)).length >= from + 2, what);
  };
  await Promise.all([page, room].map(goesOn));
  // The room first: it follows the console, where the next song may begin meanwhile.
  const shown = await heardIn(room);
  const songs = await heardIn(page);
  assert.deepEqual(
    shown.filter((title) => !songs.includes(title)),
    [],
    what,
  );
};

before(async () => {
  openTestDatabase();
  openTestLibrary();
  addPlaylist('Night', sound(0.5, PLAYABLE), Array(SONGS).fill(0));
  run(`INSERT INTO cards (id, playlistId, grid, cardNumber) VALUES ('card', 'Night', '[]', 1)`);
  // The app opens the same data next, so this process lets go of it first.
  closeConnection();
  sandbox = await startSandbox({ onRequest: ({ path }) => void asked.push(path) });
  app = await startApplication({ data: testFolder, environment: { SERVER_URL: sandbox.url } });
  page = await app.window('/dist/index.html');
  await createAccount(page);
  // Whatever asks the account server from now on needs a new token first.
  sandbox.switches.tokenLife = 1;
  // The token from `createAccount` was given out before the switch; this one has the short life.
  await page.evaluate(`coreAPI.auth.login('ana@crown.example', 'sixteen songs')`);

  await page.getByRole('link', { name: 'Play Game' }).click();
  await page.getByRole('combobox', { name: 'Playlist' }).selectOption('Night');
  await page.getByRole('heading', { name: `Queue (${SONGS})` }).waitFor();
  await page.getByRole('button', { name: 'Start Digital Game' }).click();
  await page.getByRole('button', { name: 'Join Requests' }).waitFor();
  await page.getByRole('button', { name: 'Open Game Window' }).first().click();
  room = await app.window('game-broadcast');
  await page.getByRole('button', { name: 'Close Game Window' }).waitFor();
  // Before the game starts, so that the first title is noted too. `playing` doesn't bubble, which
  // is why `WATCH` listens in the capturing phase.
  await Promise.all([page.evaluate(WATCH), room.evaluate(WATCH)]);
  await page.getByRole('button', { name: 'Start Game' }).click();
});
after(async () => {
  // Either may be unset if `before` failed on its way.
  await app?.stop();
  await sandbox?.close();
});

/** Meets the fault on the way back to the relay, or earlier, and lets it last for two songs. */
const playsThrough = async (path: string, fault: Fault) => {
  // Replaces all faults, so the one before ends here. The list is emptied in the same turn, and no
  // request can slip in between.
  sandbox.switches.faults = { [path]: fault };
  asked.length = 0;
  // `void` keeps `evaluate` from waiting for an answer that a silent server never gives.
  if (path === '/auth/refresh') await page.evaluate('void coreAPI.profile.sync()');
  await until(() => asked.includes(path), path);
  await playsOn(`${path}: ${JSON.stringify(fault)}`);
};

test('the songs play on, on both screens, whatever becomes of the account server and the relay', async () => {
  const relay = await sandbox.relay();
  // A host that was dropped and is cut off at each return has to keep asking for tickets, which is
  // where the first faults wait.
  relay.switches.hosts = 'cut';
  relay.dropHosts();
  const passing: readonly Fault[] = [{ status: 500 }, 'html-502', 'redirect', 'drop', 'cut'];
  for (const fault of passing) await playsThrough('/relay/ticket', fault);
  await playsThrough('/relay/ticket', 'silence');
  for (const fault of passing) await playsThrough('/auth/refresh', fault);
  await playsThrough('/auth/refresh', 'endless');

  // Unlike the faults before, a refusal ends the session: the songs must go on while the dialog
  // asks for the password.
  await playsThrough('/auth/refresh', { status: 401 });
  const signIn = page.getByRole('dialog', { name: 'Sign in' });
  await signIn.getByText('Your session has ended').waitFor();
  // Otherwise the next refresh would be refused as well and end the new session.
  sandbox.switches.faults = {};
  await signIn.getByLabel('Email').fill('ana@crown.example');
  await signIn.getByLabel('Password').fill('sixteen songs');
  await page.keyboard.press('Enter');
  await signIn.waitFor({ state: 'detached' });
  await page.getByRole('button', { name: 'Pause' }).waitFor();

  relay.switches.hosts = 'well';
  const isBack = () => [...relay.games.values()].some(({ host }) => host);
  // The host must be back first, or there would be no open connection to fall silent.
  await until(isBack, 'the host on the relay');
  relay.switches.hosts = 'silent';
  await playsOn('on a dead connection');
  relay.switches.hosts = 'well';
  // The host comes back to a game that the relay no longer has, so the app gives up the digital
  // game but not the songs.
  relay.switches.refuseReclaim = 'gone';
  relay.dropHosts();
  await page.getByRole('heading', { name: 'The digital game was disconnected' }).waitFor();
  await playsOn('without its phones');
  await playsThrough('/auth/refresh', 'silence');
});
