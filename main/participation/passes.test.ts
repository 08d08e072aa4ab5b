/*
 * Runs the Pass functions against a database opened anew before each test and checks what they
 * leave behind: the stored row, the sync queue and the devices seen. Changes go through the public
 * functions, while the helpers read the tables directly, so a wrong answer and a wrong write both
 * show. Removal is a `deleted_at` mark here, which is why the tests can bring a Pass back and
 * compare its code and address with those from before.
 */
import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';
import type { PlayerPass } from '../../lib/common/players/pass.ts';
import { openTestDatabase } from '../../test/support/database.ts';
import { row, rows, run } from '../database/index.ts';
import { adoptServerPass, changePass, createPass, passWithCode, touchPassDevice, withPassCode } from './index.ts';

beforeEach(() => {
  openTestDatabase();
  // Passes must be on: `insertPass` and `changePass` throw while they are off, and
  // `touchPassDevice` returns without writing.
  run('INSERT INTO general_settings (player_identity_enabled) VALUES (1)');
});

const pass = (id: string) => row<PlayerPass>('SELECT * FROM player_passes WHERE id = ?', id) as PlayerPass;
const queued = () =>
  rows<{ payload: string }>('SELECT payload FROM sync_outbox').map(({ payload }) => JSON.parse(payload));
const create = (displayName: string, email: string) => {
  const answer = createPass({ displayName, email });
  assert.ok(answer.success);
  return answer;
};

test('an address is one player, who comes back with it', () => {
  const sam = create('  Sam   Lee ', ' SAM@Example.com ');
  const { id, code, display_name, email } = pass(sam.passId);
  assert.deepEqual([code, display_name, email], [sam.code, 'Sam Lee', 'sam@example.com']);
  // Creating a Pass leaves one queue entry, equal to the stored row.
  assert.deepEqual(queued(), [pass(id)]);
  assert.deepEqual(createPass({ displayName: 'Kim', email: 'sam@example.com' }), {
    success: false,
    error: 'That email address already has a Pass',
    passId: id,
  });

  changePass(id, { deleted_at: 'now' });
  // The code lookup skips removed Passes, while the removal itself is still queued for the server.
  assert.deepEqual([passWithCode(code), queued()[0].deleted_at], [null, 'now']);
  // Restoring returns before a code is minted, so this answer carries none; the next line shows
  // that the old code still works.
  assert.deepEqual(create('Samuel', 'sam@example.com'), { success: true, passId: id, restored: true });
  assert.deepEqual([passWithCode(` ${code?.toLowerCase()} `)?.display_name, pass(id).code], ['Samuel', code]);

  // The name is checked first, after normalising: a space and a line break leave nothing.
  for (const [name, address, error] of [
    [' \n', 'kim@example.com', 'A display name is required'],
    ['Kim', 'kim@example', 'A valid email address is required'],
  ]) {
    assert.deepEqual(createPass({ displayName: name, email: address }), { success: false, error });
  }
});

test('a Pass that the account server vouches for is found by its code and keeps its address here', () => {
  const first = adoptServerPass({ code: 'AAAAAA', displayName: ' ', deviceId: 'phone' });
  assert.deepEqual([first.displayName, first.created], ['Player', true]);
  assert.deepEqual([pass(first.passId).email, pass(first.passId).email_redacted], [null, 1]);
  const again = adoptServerPass({ code: 'AAAAAA', displayName: 'Sam', deviceId: 'phone' });
  assert.deepEqual(again, { ...first, displayName: 'Sam', created: false });
  assert.equal(rows('SELECT * FROM player_pass_devices').length, 1);

  const kim = create('Kim', 'kim@example.com');
  changePass(kim.passId, { deleted_at: 'now' });
  // An empty name falls back to the stored 'Kim', and without a device id no phone is noted.
  adoptServerPass({ code: kim.code ?? '', displayName: '' });
  const { display_name, email, email_redacted, deleted_at } = pass(kim.passId);
  assert.deepEqual([display_name, email, email_redacted, deleted_at], ['Kim', 'kim@example.com', 0, null]);
});

test('a phone keeps the day it was first seen', () => {
  touchPassDevice('sam', 'phone');
  // A value no clock gives shows which column the second touch rewrites, even within the same
  // millisecond.
  run(`UPDATE player_pass_devices SET first_seen_at = 'then', last_seen_at = 'then'`);
  touchPassDevice('sam', 'phone');
  touchPassDevice('sam', '');
  const [seen, ...others] = rows<{ first_seen_at: string; last_seen_at: string }>('SELECT * FROM player_pass_devices');
  assert.deepEqual([seen?.first_seen_at, seen?.last_seen_at === 'then', others], ['then', false, []]);
});

test('a record travels with the code of its Pass, also of a removed one', () => {
  const sam = create('Sam', 'sam@example.com');
  changePass(sam.passId, { deleted_at: 'now' });
  assert.equal(withPassCode({ pass_id: sam.passId })?.pass_code, sam.code);
  // A record without a player keeps a null code and can still travel; an unknown Pass makes the
  // whole result null.
  assert.deepEqual(withPassCode({ id: 1, pass_id: null }), { id: 1, pass_id: null, pass_code: null });
  assert.equal(withPassCode({ pass_id: 'nobody' }), null);
  assert.equal(withPassCode(undefined), null);
});
