/*
 * Opens the game window in a browser page, sends it the console's messages and checks which song,
 * picture or winner's video is seen or running. Each test has its own window and answers the
 * window's requests for addresses itself, in one case late and out of order. The two sound files
 * are written once and shared. Since playing starts some time after a message, the helpers wait
 * for a state of the page before the exact checks follow.
 */
import assert from 'node:assert/strict';
import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { test } from 'node:test';
import { pathToFileURL } from 'node:url';
import type { Page } from 'playwright-core';
import { startingAt } from '../lib/common/game/song-address.ts';
import { openGameWindow } from '../test/support/game-window.ts';
import { PLAYABLE, sound } from '../test/support/media-library.ts';
import { testFolder } from '../test/support/user-data.ts';

/**
 * Messages carry the path; the player's src shows the address.
 */
const song = (name: string) => {
  const path = join(testFolder, name);
  writeFileSync(path, sound(60, PLAYABLE));
  return { path, address: pathToFileURL(path).href };
};
/**
 * Left unescaped in an address, the hash or the question mark would cut the file's path short.
 */
const first = song('100% #1?.wav');
const second = song('second.wav');

const player = (page: Page) => page.locator('#game-video-player');
/**
 * Compares only the beginning, since a song loaded ahead can have its start time after the file's
 * address. A time above 0 shows that the song runs, not just that it was asked to.
 */
const playing = (page: Page, { address }: { address: string }) =>
  page.waitForFunction((address) => {
    const video = document.querySelector('video');
    return video?.src.startsWith(address) && !video.paused && video.currentTime > 0 && video.checkVisibility();
  }, address);
const source = (page: Page) => player(page).getAttribute('src');

const getFileURL = (path: string) => pathToFileURL(path).href;

test('a song loaded ahead waits unseen, outlives the end of the one before, and starts without being loaded again', async () => {
  const { page, send } = await openGameWindow({ getFileURL });
  await page.evaluate(() => {
    const { dataset } = document.body;
    dataset.loads = '';
    // A loadstart event does not bubble, so the document hears it only in the capture phase. Each
    // load adds one bar.
    document.addEventListener('loadstart', () => (dataset.loads += '|'), true);
  });
  // As the core writes the address of a queued song.
  await send('preload-video', startingAt(first.address.replace('%20', ' '), 20));
  // Ending the song before empties the player in use, not the one that waits.
  await send('clear-game-video');
  await send('play-pause', 'pause');
  assert.equal(await player(page).isVisible(), false);
  await send('play-game-video', { path: first.path, startTime: 20 });
  await playing(page, first);
  // A single bar means that the waiting player was swapped in with what it had already loaded.
  assert.equal(await page.locator('body').getAttribute('data-loads'), '|');
  const time = await player(page).evaluate((video: HTMLVideoElement) => video.currentTime);
  assert.ok(time >= 20, `${time}`);

  await send('clear-game-video');
  assert.equal(await source(page), null);
  // Without a song there is nothing to play, so the request must leave the empty player paused.
  await send('play-pause', 'play');
  assert.equal(await player(page).evaluate((video: HTMLVideoElement) => video.paused), true);
});

test('the room follows a quick host: another song takes over, the same one again is dropped, an ended one never comes up', async () => {
  // Each request for an address stays open until the test answers it, which lets the answers
  // arrive in any order.
  const asked: { path: string; answer: () => void }[] = [];
  const { page, send } = await openGameWindow({
    getFileURL: (path) =>
      new Promise<string>((resolve) => {
        asked.push({ path, answer: () => resolve(getFileURL(path)) });
      }),
  });
  const answers = async (count: number) => {
    // Looks again after each frame until the window has asked that often.
    while (asked.length < count) await page.evaluate(() => new Promise(requestAnimationFrame));
    return asked;
  };
  await send('play-game-video', { path: first.path });
  await send('play-game-video', { path: first.path });
  await send('play-game-video', { path: second.path });
  // Three messages make two requests: the repeated song is still being set up and is dropped
  // before it asks. The first song is answered last, when the second has already taken the turn.
  const [one, two] = await answers(2);
  two?.answer();
  one?.answer();
  await playing(page, second);

  await send('play-game-video', { path: first.path });
  const [, , third] = await answers(3);
  // Takes the turn from the third request, so its late answer must not load anything.
  await send('clear-game-video');
  third?.answer();
  await send('play-game-video', { path: second.path });
  const [, , , fourth] = await answers(4);
  // The fourth request is still open, so a source here could only come from the song that was
  // cleared.
  assert.equal(await source(page), null);
  fourth?.answer();
  await playing(page, second);
  assert.deepEqual(
    asked.map(({ path }) => path),
    [first.path, second.path, first.path, second.path],
  );
});

test('a paused song goes to where the console’s player is, but not for a twentieth of a second', async () => {
  const { page, send } = await openGameWindow({ getFileURL });
  await send('play-game-video', { path: first.path });
  await playing(page, first);
  // A paused player's time stands still, so it can be compared exactly.
  await send('play-pause', 'pause');
  const seek = async (currentTime: number) => {
    await send('sync-video-time', { currentTime });
    return player(page).evaluate((video: HTMLVideoElement) => video.currentTime);
  };
  assert.equal(await seek(30), 30);
  // 0.04 seconds is within the tolerance of 0.05, so the player stays at 30; 30.06 is 0.06 away
  // from there and moves it.
  assert.equal(await seek(30.04), 30);
  assert.equal(await seek(30.06), 30.06);
});

test('pictures show whatever their files are called: the logo, the music picture over a song without one, the logo again', async () => {
  const picture = (name: string) => {
    const path = join(testFolder, name);
    // The width of 4 is what the check below looks for; a picture that failed to load has a
    // natural width of 0.
    writeFileSync(path, '<svg xmlns="http://www.w3.org/2000/svg" width="4" height="4"/>');
    return path;
  };
  const [logo, music] = [picture('50% #1.svg'), picture('music?.svg')];
  const { page, send } = await openGameWindow({
    getFileURL,
    getGeneralSettings: () => ({ logo_image_file: logo, music_image_file: music }) as never,
  });
  const shown = (path: string) =>
    page.waitForFunction((address) => {
      const image = document.querySelector<HTMLImageElement>('#logo-overlay');
      return image?.src === address && image.naturalWidth === 4 && image.checkVisibility();
    }, getFileURL(path));
  // The logo is there from the start, before any message is sent.
  await shown(logo);
  await send('play-game-video', { path: first.path, isAudio: true });
  await shown(music);
  await send('show-logo', logo);
  await shown(logo);
  // Not marked as audio, so the song has a picture of its own and the overlay has to go.
  await send('play-game-video', { path: second.path });
  await page.locator('#logo-overlay').waitFor({ state: 'hidden' });
});

test('the winner’s video is heard, round and round, until it is taken down', async () => {
  const { page, send } = await openGameWindow({ getFileURL });
  const winner = page.locator('#overlay-video');
  await send('play-overlay-video', { path: second.path });
  await page.waitForFunction(() => {
    const video = document.querySelector<HTMLVideoElement>('#overlay-video');
    return video?.checkVisibility() && video.currentTime > 0;
  });
  const { muted, loop } = await winner.evaluate(({ muted, loop }: HTMLVideoElement) => ({ muted, loop }));
  assert.deepEqual({ muted, loop }, { muted: false, loop: true });
  await send('hide-overlay-video');
  assert.equal(await winner.isVisible(), false);
  // Hiding alone would leave the sound running.
  assert.equal(await winner.evaluate((video: HTMLVideoElement) => video.paused), true);
});
