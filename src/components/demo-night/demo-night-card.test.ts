/*
 * Drives the Demo Night card in a real console page against a faked core, whose status and install
 * answers decide what the card may show. The first test holds an installation open while progress
 * is pushed in; the second makes later status reads hang, to prove what the card shows without
 * them.
 */
import { test } from 'node:test';
import type { DemoNightState } from '../../../lib/common/demo-night/demo-night.ts';
import { signedInCore } from '../../../test/support/console-screen.ts';
import { openConsolePage } from '../../../test/support/core-api.ts';

const notInstalled: DemoNightState = {
  installed: false,
  playlistId: null,
  playlistName: null,
  missingFiles: 0,
  dismissed: false,
  gameReady: false,
  installing: false,
};

test('a card that opens while Demo Night installs joins the installation and follows it', async () => {
  // Held open by the test, so that the card stays in its installing face until resolve is called
  // further down.
  const installed = Promise.withResolvers<void>();
  let state: DemoNightState = { ...notInstalled, installing: true };
  const { page, push } = await openConsolePage(
    signedInCore({
      demoNight: {
        status: () => state,
        install: async () => {
          await installed.promise;
          state = { ...notInstalled, installed: true, playlistName: 'Demo Night' };
          return { success: true, ...state };
        },
      },
    }),
  );
  await page.getByText('Getting the track list…').waitFor();
  // Three tracks done means the fourth is under way; 50e6 / 1,048,576 is 47.7 and 100e6 /
  // 1,048,576 is 95.4, hence 48 MB of 95 MB.
  await push('demoNight.onProgress', { done: 3, count: 12, doneBytes: 50e6, totalBytes: 100e6 });
  await page.getByText('Song 4 of 12 · 48 MB of 95 MB').waitFor();
  installed.resolve();
  await page.getByRole('heading', { name: 'Demo Night is ready' }).waitFor();
  await page.getByRole('button', { name: 'Play Demo Night' }).waitFor();
});

test('Home comes back whole: its Demo Night card does not wait for the core a second time', async () => {
  let asked = 0;
  const { page } = await openConsolePage(
    signedInCore({
      demoNight: {
        // From the third read on the promise never settles, so a card that waited for it would
        // stay away and time the test out.
        status: () => (++asked > 2 ? new Promise<never>(() => {}) : notInstalled),
      },
    }),
  );
  await page.getByText('Try a game in 10 minutes').waitFor();
  await page.getByRole('link', { name: 'Play Game' }).click();
  await page.getByRole('link', { name: 'Home' }).click();
  await page.getByText('Try a game in 10 minutes').waitFor();
});
