/*
 * Plays one competition on two computers of the same business, with a sandbox in the role of the
 * account server. This laptop goes through the page's channels, the other one posts its games
 * directly with a token of its own. The shared table is asked for after each step, first while
 * everything arrives, then while sending fails, and last for an account without an organisation.
 * The steps share one competition and one account, so their order matters.
 */
import assert from 'node:assert/strict';
import { mock, test } from 'node:test';
import { TRIAL_ORGANISATION } from '../../sandbox/profiles.ts';
import { HOST, sandbox } from '../../test/support/account.ts';

const { openTestDatabase } = await import('../../test/support/database.ts');
const { openConsole } = await import('../../test/support/console.ts');
const { run } = await import('../database/index.ts');
const { registerAccount } = await import('../account/index.ts');
const { createPass, recordAttendance, registerParticipation } = await import('../participation/index.ts');
const { registerCompetitions } = await import('./index.ts');

registerAccount();
registerParticipation();
registerCompetitions();
const page = await openConsole();
for (const level of ['log', 'warn'] as const) mock.method(console, level, () => {});

test('two laptops share a table, which follows a new price at once or stays out of the way', async () => {
  openTestDatabase();
  run('INSERT INTO general_settings (player_identity_enabled) VALUES (1)');
  const account = sandbox.accounts.find(HOST.email);
  assert.ok(account);
  // Set before the login, so that the host signs in as part of an organisation.
  account.organisation_id = TRIAL_ORGANISATION.id;
  await page.ask('login', HOST);
  const cup = await page.ask('add-competition', { name: 'Cup', scope: 'all_venues' });
  assert.ok(cup.success);
  const sam = createPass({ displayName: 'Sam', email: 'sam@quiz.example' });
  assert.ok(sam.success && sam.code);
  const venue = { id: null, code: null, name: null, venue: null };
  recordAttendance({ passId: sam.passId, game: { id: 'game', venue, defaultCards: 2 }, cardsPlayed: 2 });

  const { token } = sandbox.accounts.signIn(account, 'the other laptop');
  // Gives the error if there is one, true if the table is held back as unsynced, and otherwise the
  // points alone.
  const table = async () => {
    const { standings, error, unsynced } = (await page.ask('get-org-competition-standings', cup.id)) as never;
    return error || unsynced || (standings as { points: number }[]).map(({ points }) => points);
  };
  assert.deepEqual(await table(), [2]);
  // The other laptop names the player by the code on the Pass, as the row id is known to this
  // database only.
  const attendance = [{ id: 'there', pass_code: sam.code, gig_date: '2026-12-04', cards_played: 3 }];
  await fetch(`${sandbox.url}/player-sync/batch`, {
    method: 'POST',
    headers: { Authorization: `Bearer ${token}` },
    body: JSON.stringify({ attendance }),
  });
  // 2 cards here and 3 there, at one point each.
  assert.deepEqual(await table(), [5]);

  const price = (points: number) =>
    page.ask('set-competition-rule', { competitionId: cup.id, eventType: 'card_played', points });
  await price(10);
  // 5 cards × 10. No wait is needed, because asking for the table sends the outbox first.
  assert.deepEqual(await table(), [50]);
  // Only sending fails, while the table can still be asked for. The price of 20 stays in the
  // outbox, and a table by the old price would still say 50.
  sandbox.switches.faults['/player-sync/batch'] = { status: 503 };
  await price(20);
  assert.equal(await table(), true, 'the server knows the old price only');
  sandbox.switches.faults = {};
  account.organisation_id = null;
  assert.deepEqual(await page.ask('get-org-competition-standings', cup.id), {
    enabled: true,
    standings: [],
    soloOperator: true,
  });
});
