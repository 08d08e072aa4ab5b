/*
 * Checks that the switch and the business details are read from the database at each call, by
 * changing the rows between calls and asking again. The switch is set through its handler, the
 * profile by direct updates.
 */
import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';
import { openTestDatabase } from '../../test/support/database.ts';
import { openPage } from '../../test/support/page.ts';
import { consentBusinessName, currentOrgId, playerIdentityEnabled } from '../account/index.ts';
import { run } from '../database/index.ts';
import { registerPlayers } from './index.ts';

registerPlayers();
const page = openPage();
beforeEach(openTestDatabase);

test('what player records ask about the host is read afresh each time', async () => {
  assert.equal(playerIdentityEnabled(), false);
  assert.equal(await page.ask('get-player-identity-enabled'), false);
  assert.deepEqual(await page.ask('set-player-identity-enabled', true), { success: true, enabled: true });
  assert.equal(playerIdentityEnabled(), true);

  // Pairs of the stored text and the name expected for it. Default names and an empty one count as
  // no name, and a real one keeps its spaces.
  const names: [string, string | null][] = [
    ['Your Business Name', null],
    ['Default Business', null],
    ['', null],
    [' Quiz Co ', ' Quiz Co '],
  ];
  for (const [stored, name] of names) {
    run('UPDATE profiles SET businessName = ?, organisation_id = ?', stored, stored);
    assert.equal(consentBusinessName(), name);
    // The same text is stored as the organisation id, where only the empty one turns into null.
    assert.equal(currentOrgId(), stored || null);
  }
  run('DELETE FROM profiles');
  assert.deepEqual([consentBusinessName(), currentOrgId()], [null, null]);
});
