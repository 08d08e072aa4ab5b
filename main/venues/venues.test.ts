/*
 * Adds, changes and deletes venues over the channels of the console page and reads them back the
 * same way. The handlers are registered once, while each test gets a new database, so no venue
 * carries over.
 */
import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';
import type { Venue } from '../../lib/common/venues/venue.ts';
import { isVenueCode } from '../../lib/players/venue-code.ts';
import { openTestDatabase } from '../../test/support/database.ts';
import { openPage } from '../../test/support/page.ts';
import { row, run } from '../database/index.ts';
import { registerVenues } from './index.ts';

process.env.TZ = 'Australia/Sydney';

registerVenues();
const { ask } = openPage();
beforeEach(openTestDatabase);

const friday = {
  name: 'The Crown',
  day_of_week: 5,
  start_time: '21:00',
  end_time: '01:00',
  start_date: null,
  end_date: null,
};
/**
 * Returns the venue as it was stored, with its code and its tidied values, and not as it was sent.
 */
const add = async (changes: object = {}): Promise<Venue> => {
  const answer = await ask('add-venue', { ...friday, ...changes });
  assert.ok(answer.success);
  return (await ask('get-venue', answer.id)) as Venue;
};

test('venues are listed in the order of the week and keep their code', async () => {
  const late = await add({ name: ' Late ', start_time: '22:00' });
  const crown = await add();
  const anchor = await add({ name: 'Anchor' });
  const sunday = await add({ day_of_week: 0, start_date: '' });
  // Day comes first, then start, then name: Sunday is day 0, Anchor and The Crown share Friday at
  // 21:00, and Late follows at 22:00. They were added in another order.
  assert.deepEqual(await ask('get-venues'), [sunday, anchor, crown, late]);
  assert.deepEqual([late.name, sunday.start_date], ['Late', null]);
  assert.ok([late, crown, anchor].every(({ code }) => isVenueCode(code)));
  assert.equal(new Set([late.code, crown.code, anchor.code, sunday.code]).size, 4);

  const renamed = { ...crown, name: 'The New Crown', code: 'MADEUP00', end_date: '2026-12-31' };
  assert.deepEqual(await ask('update-venue', renamed), { success: true });
  assert.deepEqual(await ask('get-venue', crown.id), { ...renamed, code: crown.code });
  // An update that alters nothing must still count as having found its venue, or the host would
  // read that it no longer exists.
  assert.deepEqual(await ask('update-venue', renamed), { success: true }, 'once more, with nothing new');
});

test('a refusal changes nothing and says why', async (context) => {
  // A refused name is thrown and then logged by orFailed, which would clutter the output.
  context.mock.method(console, 'error', () => {});
  const crown = await add();
  const gone = { success: false, error: 'That venue no longer exists' };
  const refused = { success: false, error: 'Venue name is required' };
  assert.deepEqual(await ask('add-venue', { ...friday, name: '' }), refused);
  assert.deepEqual(await ask('update-venue', { ...crown, name: '' }), refused);
  assert.deepEqual(await ask('update-venue', { ...crown, id: 'gone' }), gone);
  assert.deepEqual(await ask('delete-venue', 'gone'), gone);
  assert.deepEqual(await ask('get-venues'), [crown]);
});

test("deleting tonight's venue clears the choice, deleting another one does not", async () => {
  const [crown, anchor] = [await add(), await add({ name: 'Anchor' })];
  // The settings row comes with the new database; an UPDATE would not create it.
  run('UPDATE game_settings SET current_venue_id = ?', crown.id);
  const chosen = () => row<{ id: string | null }>('SELECT current_venue_id AS id FROM game_settings')?.id;
  // The other venue goes first, while the choice is still set, so that clearing it regardless of
  // the id would show.
  assert.deepEqual(await ask('delete-venue', anchor.id), { success: true });
  assert.equal(chosen(), crown.id);
  assert.deepEqual(await ask('delete-venue', crown.id), { success: true });
  assert.equal(chosen(), null);
});
