/*
 * Drives the Pass handlers the way a page does, by channel name, and compares both the answers and
 * the stored rows. The export is called directly instead, so that a plain function can stand where
 * the save dialog would be. Handlers are registered once for all tests, while each test gets its
 * own database with Player Passes switched on. Between them the tests cover listing, refusals, the
 * switch turned off and the contents of the mailing list.
 */
import assert from 'node:assert/strict';
import { readFileSync, rmSync } from 'node:fs';
import { join } from 'node:path';
import { beforeEach, test } from 'node:test';
import { openTestDatabase } from '../../test/support/database.ts';
import { openPage } from '../../test/support/page.ts';
import { testFolder } from '../../test/support/user-data.ts';
import { insertRow, rows, run } from '../database/index.ts';
import { registerPlayers } from './index.ts';
import { exportMailingList } from './mailing-list.ts';

registerPlayers();
const { ask } = openPage();
beforeEach(async () => {
  openTestDatabase();
  await ask('set-player-identity-enabled', true);
});

/**
 * The assertion also narrows the answer's type, which is what lets `passId` be read from it.
 */
const add = async (displayName: string, email = `${displayName.toLowerCase()}@example.com`) => {
  const answer = await ask('add-player-pass', { displayName, email });
  assert.ok(answer.success);
  return answer.passId;
};
/**
 * The id doubles as the `datetime`, so the order and the last visit can be read straight from the
 * ids expected below.
 */
const took = (id: string, pass_id: string, changes = {}) =>
  insertRow('attendance', { id, pass_id, datetime: id, cards_played: 2, created_at: '', ...changes });

test('the host lists Passes with what their players did', async () => {
  const [sam, alex] = [await add('sam'), await add('Alex')];
  const gone = await add('Kim');
  await ask('delete-player-pass', gone);
  took('2026-01', sam);
  took('2026-02', sam, { cards_played: 3 });
  // Voided, so it must count nowhere: sam is left with 2 games, 2 + 3 = 5 cards, and '2026-02' as
  // the last visit although this one is later.
  took('2026-03', sam, { voided_at: 'now' });
  insertRow('wins', { id: 'win', pass_id: sam, datetime: '', created_at: '' });
  insertRow('wins', { id: 'lost', pass_id: sam, datetime: '', created_at: '', voided_at: 'now' });

  const listed = async (options = {}) =>
    (await ask('get-player-passes', options)).map(({ id, games_played, cards_played, wins, last_seen }) => [
      id,
      games_played,
      cards_played,
      wins,
      last_seen,
    ]);
  // Alex has no attendance or wins, so the counts come out as 0, while `last_seen` stays null.
  assert.deepEqual(await listed(), [
    [alex, 0, 0, 0, null],
    [sam, 2, 5, 1, '2026-02'],
  ]);
  assert.deepEqual(
    (await listed({ includeDeleted: true })).map(([id]) => id),
    [alex, gone, sam],
  );

  const detail = await ask('get-player-pass', sam);
  // The newest comes first, and the voided game and the voided win are both left out.
  assert.deepEqual([detail?.attendance.map(({ id }) => id), detail?.wins.length], [['2026-02', '2026-01'], 1]);
  // An unknown id is answered with null, not with a failure in words.
  assert.equal(await ask('get-player-pass', 'nobody'), null);
});

test('a change of a Pass is refused in words, and then changes nothing', async () => {
  const [sam, kim] = [await add('Sam'), await add('Kim')];
  await ask('delete-player-pass', kim);
  // Taken after the setup, so any write by one of the refused calls would show up in the
  // comparison.
  const before = rows('SELECT * FROM player_passes');
  const gone = 'That Pass no longer exists';
  const fields = { id: sam, displayName: 'Sam', email: 'sam@example.com' };
  // The calls run one after another while this array is built. The first shows that an address is
  // matched whatever its case, and that a removed Pass still holds its address.
  const refusals = [
    [
      await ask('update-player-pass', { ...fields, email: 'KIM@example.com' }),
      'Another Pass already uses that email address',
    ],
    [await ask('update-player-pass', { ...fields, displayName: ' ' }), 'A display name is required'],
    [await ask('update-player-pass', { ...fields, email: 'sam' }), 'A valid email address is required'],
    [await ask('update-player-pass', { ...fields, id: 'nobody' }), gone],
    [await ask('delete-player-pass', kim), gone],
    [await ask('restore-player-pass', 'nobody'), gone],
  ] as const;
  for (const [answer, error] of refusals) assert.deepEqual(answer, { success: false, error });
  assert.deepEqual(rows('SELECT * FROM player_passes'), before);

  // Puts sam in the state of a Pass whose address was redacted. Saving the fields again has to
  // store the address and clear the mark as well.
  run('UPDATE player_passes SET email = NULL, email_redacted = 1 WHERE id = ?', sam);
  assert.deepEqual(await ask('update-player-pass', fields), { success: true });
  assert.deepEqual(await ask('restore-player-pass', kim), { success: true });
  assert.deepEqual(rows('SELECT email, email_redacted, deleted_at FROM player_passes'), [
    { email: 'sam@example.com', email_redacted: 0, deleted_at: null },
    { email: 'kim@example.com', email_redacted: 0, deleted_at: null },
  ]);
});

test('with Player Passes off nothing is read or written, and nothing is lost', async () => {
  const sam = await add('Sam');
  const kept = () => [rows('SELECT * FROM player_passes'), rows('SELECT * FROM player_consents')];
  const before = kept();
  await ask('set-player-identity-enabled', false);
  const fields = { displayName: 'Kim', email: 'kim@example.com' };
  const refused = { success: false, error: 'Player Pass is turned off' };
  // No win 'win' and no game 'game' exist here, so the shared answer shows that the switch decides
  // before any record is missed.
  for (const answer of [
    await ask('add-player-pass', fields),
    await ask('update-player-pass', { ...fields, id: sam }),
    await ask('delete-player-pass', sam),
    await ask('restore-player-pass', sam),
    await ask('set-player-consent', { passId: sam, granted: true }),
    await ask('export-player-consents'),
    await ask('attribute-win', { winId: 'win', passId: sam }),
    await ask('list-game-attendance', 'game'),
    await ask('set-game-attendance', { gameHistoryId: 'game', entries: [] }),
  ]) {
    assert.deepEqual(answer, refused);
  }
  // The two reads have no failure answer: switched off, they look like an empty list and an
  // unknown Pass.
  assert.deepEqual([await ask('get-player-passes', {}), await ask('get-player-pass', sam)], [[], null]);
  assert.deepEqual(kept(), before);
});

test('the mailing list has those who agreed and can be written to', async (context) => {
  // Keeps the output quiet and lets the test read the log line of the export further down.
  const log = context.mock.method(console, 'log', () => {});
  const path = join(testFolder, 'list.csv');
  const save = () => exportMailingList(async () => path);
  // The middle three drop out for one reason each: consent revoked, Pass removed, address
  // redacted. That leaves the addresses numbered 0 and 4.
  for (const [index, name] of ['=SUM(1)', 'Revoked', 'Removed', 'Adopted', 'Sam "S"'].entries()) {
    const passId = await add(name, `${index}@example.com`);
    await ask('set-player-consent', { passId, granted: true });
    if (name === 'Revoked') await ask('set-player-consent', { passId, granted: false });
    if (name === 'Removed') await ask('delete-player-pass', passId);
    if (name === 'Adopted') run('UPDATE player_passes SET email_redacted = 1 WHERE id = ?', passId);
  }
  // Grant times and codes are made when the rows are, so both are set to known values before the
  // file is compared as exact text.
  run(`UPDATE player_consents SET granted_at = '2026' WHERE granted_at IS NOT NULL`);
  run(`UPDATE player_passes SET code = upper(substr(display_name, 1, 3))`);
  assert.deepEqual(await save(), { success: true, path, count: 2 });
  // The name that starts with = gets an apostrophe in front, so that a spreadsheet takes it as
  // text, and quotes inside a value are doubled.
  assert.equal(
    readFileSync(path, 'utf8'),
    `display_name,email,code,consented_at\n"'=SUM(1)","0@example.com","=SU","2026"\n"Sam ""S""","4@example.com","SAM","2026"`,
  );
  assert.match(
    String(log.mock.calls.at(-1)?.arguments[0]),
    /^\[consent-export\] \S+Z org=local rows=2 path=.*list\.csv$/,
  );

  assert.deepEqual(await exportMailingList(async () => null), { success: false, canceled: true });
  context.mock.method(console, 'error', () => {});
  // The folder 'gone' does not exist, so the write fails, and that has to come back as an answer
  // and not as a thrown error.
  const failed = await exportMailingList(async () => join(testFolder, 'gone', 'list.csv'));
  assert.ok(!failed.success && failed.error);
  // Consent is held per organisation. These were given under 'local', so after the profile moves
  // to 'company' none of them counts.
  run(`UPDATE profiles SET organisation_id = 'company'`);
  assert.deepEqual(await save(), { success: false, error: 'Nobody has consented to hear from you yet' });
  rmSync(path);
});
