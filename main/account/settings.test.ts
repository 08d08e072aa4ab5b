/*
 * Talks to the account channels as a page does: `ask` reaches the handlers registered once below,
 * and the answers are compared with earlier answers or with rows changed directly. The database is
 * opened anew before each test, while handlers and event listeners stay registered for the whole
 * run.
 */
import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';
import { openTestDatabase } from '../../test/support/database.ts';
import { openPage } from '../../test/support/page.ts';
import { row, run } from '../database/index.ts';
import { on } from '../events.ts';
import { registerAccount } from './index.ts';

registerAccount();
const { ask } = openPage();
beforeEach(openTestDatabase);

test('general settings: a page saves the whole row it read, but only the files in it', async () => {
  assert.equal(row('SELECT 1 FROM general_settings'), undefined);
  const first = await ask('get-general-settings');
  assert.deepEqual(await ask('get-general-settings'), first);
  // Makes `first` stale in two columns. The save below puts the old video back, as that column
  // belongs to the page, but leaves `player_identity_enabled` at 1 although the page sends 0.
  run("UPDATE general_settings SET player_identity_enabled = 1, game_over_video_file = '/over.mp4'");

  let moves = 0;
  on('library-folder-changed', () => {
    moves += 1;
  });
  // No folder before and '' now both count as none, so nothing has moved.
  await ask('update-general-settings', { file_library_directory: '' });
  assert.equal(moves, 0);
  await ask('update-general-settings', {
    ...first,
    file_library_directory: '/Music',
    player_identity_enabled: 0,
  } as object);
  // The same folder as stored, so the count stays at 1.
  await ask('update-general-settings', { file_library_directory: '/Music' });
  assert.equal(moves, 1);
  assert.deepEqual(await ask('get-general-settings'), {
    ...first,
    file_library_directory: '/Music',
    player_identity_enabled: 1,
  });
});

test('a value kept by its key is there again, whatever the others are', async () => {
  // Plain objects inherit a `constructor`, and a key that was not set must still answer undefined.
  assert.equal(await ask('get-setting', 'constructor'), undefined);
  await ask('set-setting', 'volume', 0.5);
  await ask('set-setting', 'constructor', { a: [1] });
  assert.equal(await ask('get-setting', 'volume'), 0.5);
  assert.deepEqual(await ask('get-setting', 'constructor'), { a: [1] });
});

test('only the names on the profile can be changed here', async (context) => {
  context.mock.method(console, 'error', () => {});
  const profile = await ask('get-profile');
  assert.ok(profile);
  const { id, deviceId } = profile;
  // The first change is the one that gets written: a `deviceId` beside a permitted name is
  // ignored, and alone it leaves nothing to update.
  const answers: [change: object, answer: object][] = [
    [{ id, businessName: 'The Crown', deviceId: 'mine' }, { success: true }],
    [{ businessName: 'The Crown' }, { error: 'Missing profile ID' }],
    [{ id, deviceId: 'mine' }, { error: 'No fields to update' }],
    [{ id: 'nobody', email: null }, { error: 'Profile not found' }],
    [{ id, businessName: null }, { error: 'NOT NULL constraint failed: profiles.businessName' }],
  ];
  for (const [change, answer] of answers)
    assert.deepEqual(await ask('update-profile', change as { id: string }), answer);
  assert.deepEqual(await ask('get-profile'), { ...profile, businessName: 'The Crown', deviceId });
});
