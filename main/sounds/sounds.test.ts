/*
 * Takes one sound through adding, changing, a refused addition and deletion, asking through a page
 * so that the registered handlers are tested too.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { openTestDatabase } from '../../test/support/database.ts';
import { openPage } from '../../test/support/page.ts';
import { rows } from '../database/index.ts';
import { on } from '../events.ts';
import { registerSounds } from './index.ts';

test('a sound is offered in the bar until the host says otherwise, and every change is announced', async () => {
  openTestDatabase();
  registerSounds();
  const { ask } = openPage();
  /** How many sounds there were at each announcement. */
  const announced: number[] = [];
  on('sounds-changed', () => {
    // Counting at the moment of the announcement shows that the write came before it.
    announced.push(rows('SELECT 1 FROM sound_effects').length);
  });
  const sound = { title: 'Boo', filename: '/boo.mp3' };
  await ask('add-sound-effect', sound);
  const [added] = await ask('get-sound-effects');
  assert.ok(added?.show_in_bar);
  // Each step starts from what the last one stored, so undefined has to give the previous value
  // again: 0 after 0, 1 after 1.
  const steps: [given: 0 | 1 | null | undefined, stored: 0 | 1][] = [
    [0, 0],
    [undefined, 0],
    [1, 1],
    [undefined, 1],
    [null, 0],
  ];
  for (const [show_in_bar, stored] of steps) {
    await ask('update-sound-effect', { ...sound, id: added.id, ...(show_in_bar !== undefined && { show_in_bar }) });
    assert.equal((await ask('get-sound-effect', added.id))?.show_in_bar, stored, `given ${show_in_bar}`);
  }
  await assert.rejects(ask('add-sound-effect', { title: 'Boo' } as typeof sound), /NOT NULL/);
  await ask('delete-sound-effect', added.id);
  assert.deepEqual(await ask('get-sound-effects'), []);
  // One for the addition, one for each of five updates, then 0 after the deletion. The refused
  // addition leaves no entry.
  assert.deepEqual(announced, [1, ...steps.map(() => 1), 0]);
});
