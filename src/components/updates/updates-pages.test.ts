/*
 * Drives both update views in a real page against a faked core: first the About screen, then the
 * toasts of the update notifier. Events are pushed in by hand, so each test sets the order in
 * which checks, progress and errors arrive.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { openScreen, signedInCore } from '../../../test/support/console-screen.ts';
import { openConsolePage } from '../../../test/support/core-api.ts';

test('the About screen follows a download, whoever started it, and says when there is no feed', async () => {
  const { page, push } = await openScreen('About', {
    system: { getAppInfo: () => ({ version: '8.8.0' }) },
    updater: { check: () => ({ available: false }) },
  });
  await page.getByText('Version 8.8.0').waitFor();
  await page.getByRole('button', { name: 'Check for Updates' }).click();
  // The faked answer has no info, which is read as "no feed" and not as "up to date".
  await page.getByText('No update feed is set').waitFor();
  await push('updater.onDownloadProgress', { percent: 42.6 });
  // Must change nothing: a "not available" event may not hide the running download, so the next
  // line still expects 43%.
  await push('updater.onUpdateNotAvailable');
  await page.getByText('Downloading update… 43%').waitFor();
  await push('updater.onUpdateDownloaded', {});
  await page.getByRole('button', { name: 'Restart & Install' }).waitFor();
  // An error does replace a finished download, and its markup has to appear as plain text.
  await push('updater.onError', 'The feed is <i>gone</i>');
  await page.getByText('Update error: The feed is <i>gone</i>').waitFor();
});

test('an update is offered once, downloaded on request, signed in or not, and installed by a restart', async () => {
  let checks = 0;
  let downloads = 0;
  let phonesPlay = true;
  const restarted = Promise.withResolvers<void>();
  const { page, push } = await openConsolePage(
    signedInCore({
      auth: { login: () => ({ success: true, token: 'token' }) },
      digital: { isActive: () => phonesPlay },
      updater: {
        check: () => {
          checks++;
          return { available: true, info: { version: '9.0.0', releaseDate: '2026-02-03' } };
        },
        download: () => {
          downloads++;
        },
        restart: () => restarted.resolve(),
      },
    }),
  );
  await page.getByText('Version 9.0.0').waitFor();
  // Nothing was started from the toast yet, so the notifier has to ignore this progress.
  await push('updater.onDownloadProgress', { percent: 10 });
  // Brings up the sign-in form. The fields are filled before the toast is used, and signing in
  // afterwards shows that the download neither cleared them nor was stopped by the missing
  // session.
  await push('auth.onTokenForbidden', {});
  await page.getByLabel('Email').fill('nina@fox.example');
  await page.getByLabel('Password').fill('right');
  await page.getByRole('button', { name: 'Download and install Version 9.0.0' }).click();
  await page.getByText('Starting… you can keep working.').waitFor();
  await push('updater.onDownloadProgress', { percent: 41.7 });
  await page.getByText('42% — you can keep working.').waitFor();
  await page.getByRole('button', { name: 'Sign In' }).click();
  await page.getByText('No games played yet').waitFor();
  await push('updater.onUpdateDownloaded', {});
  const restart = page.getByRole('button', { name: 'Restart now to finish installing the update' });
  // phonesPlay is still true, so the restart is refused with a notice and the button goes away.
  await restart.click();
  await page.getByText('Not while a game is running').waitFor();
  await restart.waitFor({ state: 'detached' });
  phonesPlay = false;
  // A second "downloaded" event brings the button back, now with no game in the way.
  await push('updater.onUpdateDownloaded', {});
  await restart.click();
  await restarted.promise;
  // One check in all, although the frame went away and came back with the sign-in.
  assert.deepEqual({ checks, downloads }, { checks: 1, downloads: 1 });
});
