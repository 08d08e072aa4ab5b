import assert from 'node:assert/strict';
import { test } from 'node:test';
import { openTestDatabase } from '../../test/support/database.ts';
import { openPage } from '../../test/support/page.ts';
import { rows } from '../database/index.ts';
import { registerDemoNight } from './index.ts';

test('Demo Night is offered until the host says no, and the offer itself writes nothing', async () => {
  openTestDatabase();
  registerDemoNight();
  const page = openPage();
  const { installed, dismissed, gameReady } = await page.ask('demo-night-status');
  assert.deepEqual({ installed, dismissed, gameReady }, { installed: false, dismissed: false, gameReady: false });
  assert.deepEqual(rows('SELECT * FROM general_settings'), []);
  await page.ask('demo-night-dismiss');
  assert.equal((await page.ask('demo-night-status')).dismissed, true);
});
