/*
 * Installs the demo songs from a sandbox server, kills the app in the middle, installs again and
 * plays the result in two windows with a phone as player. Both runs share one data folder, and the
 * list of requests shows which songs the second run still fetched.
 */
import assert from 'node:assert/strict';
import { readdirSync } from 'node:fs';
import { rm } from 'node:fs/promises';
import { join } from 'node:path';
import { after, test } from 'node:test';
import type { Page } from 'playwright-core';
import { startSandbox } from '../../sandbox/server.ts';
import { type Application, createAccount, newDataFolder, startApplication, until } from '../support/application.ts';
import { takePhone } from '../support/phones.ts';

const data = newDataFolder();
const asked: string[] = [];
// A fresh machine makes the songs first, which takes as long as they last altogether.
const sandbox = await startSandbox({ demoSongSeconds: 5, onRequest: ({ path }) => asked.push(path) });
/**
 * Both addresses lead to the sandbox, so accounts and songs come from there.
 */
const environment = { SERVER_URL: sandbox.url, DEMO_URL_PREFIX: new URL('/demo-night/', sandbox.url).href };

let app: Application | undefined;
after(async () => {
  await app?.stop();
  await sandbox.close();
  await rm(data, { recursive: true, force: true, maxRetries: 5 });
});

/**
 * Counts requests, not songs: one that was asked for twice counts as two.
 */
const tracksAsked = () => asked.filter((path) => /^\/demo-night\/.*\.mp4$/.test(path)).length;

/** Whether a picture moves in the window. */
const plays = (window: Page) =>
  until(
    () =>
      window.evaluate<boolean>(
        `[...document.querySelectorAll('video')].some((video) => video.videoWidth && video.currentTime > 1)`,
      ),
    'a song',
  );

test('a host without a single video plays Demo Night on both screens and on a phone, also when its installation was killed', async () => {
  app = await startApplication({ data, environment });
  let page = await app.window('/dist/index.html');
  await createAccount(page);
  // One song without an answer keeps the installation unfinished, so the kill surely lands in the
  // middle of it.
  sandbox.switches.faults['/demo-night/ode-to-joy.mp4'] = 'silence';
  await page.getByRole('button', { name: 'Install Demo Night' }).click();
  await until(() => asked.includes('/demo-night/ode-to-joy.mp4'), 'the song that never comes');
  app.kill('SIGKILL');
  // The next run uses the same folder, so the old process has to be gone.
  await app.ended;

  sandbox.switches.faults = {};
  app = await startApplication({ data, environment });
  page = await app.window('/dist/index.html');
  await page.getByText('Try a game in 10 minutes').waitFor();
  // The songs that the killed run had finished. With 7 of them there, the second run may ask for
  // 17 only: 24 - 7.
  const whole = readdirSync(join(data, 'Demo Night')).length;
  // Songs on the disk are not yet in the library after a broken installation.
  assert.deepEqual(await page.evaluate('coreAPI.videos.list()'), []);
  // Leaves only the second installation's requests to be counted.
  asked.length = 0;
  await page.getByRole('button', { name: 'Install Demo Night' }).click();
  await page.getByRole('button', { name: 'Play Demo Night' }).click();
  assert.equal(tracksAsked(), 24 - whole);

  await page.getByRole('heading', { name: 'Queue (24)' }).waitFor();
  await page.getByRole('button', { name: 'Open Game Window' }).first().click();
  const room = await app.window('game-broadcast');
  await page.getByRole('button', { name: 'Start Digital Game' }).click();
  const { log } = app;
  // The address is taken from the app's log, where it follows the words in the lookbehind; `until`
  // hands back the first match.
  const address = await until(
    () => /(?<=Generating QR for: )\S+code=\w+/.exec(log())?.[0],
    'the code on the join screen',
  );
  const player = await (await takePhone()).newPage();
  await player.goto(address);
  await player.fill('#name', 'Ann');
  await player.click('#join');
  // The phone gets its card only after the host lets the player in, from a window of its own.
  await (await app.window('requests')).getByRole('button', { name: 'Accept' }).click();
  await player.getByText('Card 1').first().waitFor();

  await page.getByRole('button', { name: 'Start Game' }).click();
  // Two seconds of black would not do: a video must have a picture and be past its first second,
  // in both windows.
  await Promise.all([plays(page), plays(room)]);
});
