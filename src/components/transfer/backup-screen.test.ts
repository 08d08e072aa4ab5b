/*
 * Drives the backup screen in a real page against canned answers of the core, checking that the
 * buttons lock together and that each kind of outcome is told or kept quiet.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { type CoreAnswers, openConsolePage } from '../../../test/support/core-api.ts';

const host = {
  id: 'host',
  businessName: 'The Fox',
  email: null,
  firstName: null,
  lastName: null,
  deviceId: null,
  organisation_id: null,
};

const openBackupScreen = async (settings: CoreAnswers['settings']) => {
  const { page } = await openConsolePage({
    auth: { getToken: () => 'token' },
    profile: { get: () => host, sync: () => ({ success: false, error: 'offline' }) },
    players: { isEnabled: () => false },
    settings,
  });
  await page.getByRole('link', { name: 'Backup & Restore' }).click();
  return page;
};

test('one operation runs at a time, and its outcome is told', async () => {
  // The executor runs at once, so `finish` is the real resolver before the page opens. Until it is
  // called the backup stays unfinished, which gives the loop below time to look at the buttons.
  let finish = () => {};
  const chosen = new Promise<void>((resolve) => {
    finish = resolve;
  });
  const page = await openBackupScreen({
    backupDatabase: async () => {
      await chosen;
      return { success: true, path: '/media/stick/night.db' };
    },
    exportSystemData: () => ({ success: false, canceled: true }),
    restoreDatabase: () => ({ success: false, error: 'Not a valid Tavelo Bingo backup: file is not a database' }),
  });
  const button = (name: string) => page.getByRole('button', { name });

  await button('Back Up Now').click();
  for (const name of ['Export Configuration', 'Import Configuration', 'Back Up Now', 'Restore from Backup']) {
    assert.ok(await button(name).isDisabled(), name);
  }
  finish();
  await page.getByText('Saved to /media/stick/night.db').waitFor();

  // The export answers as called off. Its missing toast is counted only after the restore's
  // message has come, when the export has long ended.
  await button('Export Configuration').click();
  await button('Restore from Backup').click();
  await page.getByText('Not a valid Tavelo Bingo backup: file is not a database').waitFor();
  assert.equal(await page.getByText('Configuration exported').count(), 0);
});
