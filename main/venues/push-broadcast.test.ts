/*
 * Sends notifications and asks for the players of a business as the console page does, with a
 * sandbox in the place of the account server. The sandbox keeps what it receives in `requests`,
 * and a fault set for a path makes it fail there. Each test starts with a new database, one venue,
 * no faults and a signed-in host.
 */
import assert from 'node:assert/strict';
import { beforeEach, mock, test } from 'node:test';
import type { Broadcast } from '../../lib/common/sync/broadcast.ts';
import { TRIAL_ORGANISATION } from '../../sandbox/profiles.ts';
import { DEADLINES, HOST, requests, sandbox } from '../../test/support/account.ts';

const { openTestDatabase } = await import('../../test/support/database.ts');
const { openConsole } = await import('../../test/support/console.ts');
const { insertRow, run } = await import('../database/index.ts');
const { registerAccount } = await import('../account/index.ts');
const { registerSync } = await import('../sync/index.ts');
const { registerVenues } = await import('./index.ts');

registerAccount();
registerSync();
registerVenues();
const page = await openConsole();
for (const level of ['warn', 'error'] as const) mock.method(console, level, () => {});

beforeEach(async () => {
  openTestDatabase();
  run('INSERT INTO general_settings (player_identity_enabled) VALUES (1)');
  insertRow('venues', { id: 'crown', name: 'The Crown', day_of_week: 5, start_time: '19:00', end_time: '23:00' });
  sandbox.switches.faults = {};
  Object.assign(sandbox.accounts.find(HOST.email) ?? {}, { organisation_id: TRIAL_ORGANISATION.id });
  await page.ask('login', HOST);
  // Emptied after the sign-in, so that the first entry is the first request of the test itself.
  requests.length = 0;
});

/**
 * Both texts are longer than allowed: of 200 characters 140 go out, and of the 100 in the request
 * id 64.
 */
const send = (changes: Broadcast = {}) =>
  page.ask('pass-push-broadcast', { venueId: 'crown', body: 'x'.repeat(200), requestId: 'r'.repeat(100), ...changes });

test('a notification goes out once, as it was written', async () => {
  const reach = { limit: 2, title: TRIAL_ORGANISATION.name, titleIsFallback: false, recipients: 0, resetsAt: null };
  // A preview uses up nothing, so 2 remain; the real one after it leaves 1, although both carry
  // the same request id.
  assert.deepEqual(await send({ preview: true }), { success: true, ...reach, remainingToday: 2 });
  assert.deepEqual(await send(), { success: true, ...reach, remainingToday: 1 });
  assert.deepEqual(JSON.parse(requests[1]?.body ?? ''), {
    preview: false,
    venueId: 'crown',
    venueName: 'The Crown',
    body: 'x'.repeat(140),
    requestId: 'r'.repeat(64),
  });
  // The request id is that of the notification already sent, so this one is a duplicate. A venue
  // that is not in the database does not stop it: its name goes out as null.
  const again = await send({ venueId: 'deleted since' });
  assert.ok(again.success && again.duplicate);
  assert.equal(JSON.parse(requests[2]?.body ?? '').venueName, null);
});

test('only a clear answer is one', async (context) => {
  // Each answer is built anew for each call, because the body of a Response can be read only once.
  // A success without a numeric `recipients` and any status from 500 up leave the outcome open; a
  // lower error status is a clear no.
  const answers: [answer: () => Response, sent: object, previewed?: object][] = [
    [() => new Response('<html>Welcome'), { uncertain: true, error: "The server's answer could not be read" }],
    [() => Response.json({ recipients: '3' }), { uncertain: true, error: "The server's answer could not be read" }],
    [() => new Response('Bad Gateway', { status: 502 }), { uncertain: true, error: 'Server error (502)' }],
    [() => Response.json({ message: 'Busy' }, { status: 503 }), { uncertain: true, error: 'Busy' }],
    [
      () => new Response('<html>', { status: 404 }),
      { code: 'server-too-old', error: 'Notifications are not available on the server yet.' },
    ],
    [
      () => Response.json({ message: 'Tomorrow', code: 'broadcast-limit', resetsAt: '2027' }, { status: 429 }),
      { code: 'broadcast-limit', error: 'Tomorrow', resetsAt: '2027' },
    ],
    [
      () => {
        throw new TypeError('fetch failed');
      },
      { uncertain: true, error: 'fetch failed' },
    ],
  ];
  const fetch = context.mock.method(globalThis, 'fetch');
  for (const [answer, sent] of answers) {
    fetch.mock.mockImplementation(async () => answer());
    assert.deepEqual(await send(), { success: false, ...sent });
    // A preview sends nothing to the players, so its failure is told without `uncertain`.
    const { uncertain, ...previewed } = sent as { uncertain?: true };
    assert.deepEqual(await send({ preview: true }), { success: false, ...previewed });
  }
  fetch.mock.restore();

  await page.ask('clear-token');
  assert.deepEqual(await send(), { success: false, error: 'Sign in to send notifications' });
  // The token is still cleared here, so this answer shows that the setting is checked before the
  // sign-in.
  run('UPDATE general_settings SET player_identity_enabled = 0');
  assert.deepEqual(await send(), { success: false, error: 'Player Passes are turned off' });
});

test('a server that says nothing leaves open whether it went out', async (context) => {
  context.mock.timers.enable({ apis: [DEADLINES] });
  sandbox.switches.faults['/player-sync/push-broadcast'] = 'silence';
  const waiting = send();
  // Lets the event loop turn until the request has arrived, so that the deadline passes while the
  // answer is awaited and not before the sending.
  while (requests.length === 0) await new Promise(setImmediate);
  context.mock.timers.tick(15_000);
  assert.deepEqual(await waiting, { success: false, uncertain: true, error: 'The server did not answer in time' });
});

test('what the business knows of its players is told, or why not', async () => {
  assert.deepEqual(await page.ask('get-org-players'), { enabled: true, players: [] });
  // A 409 is no error to the host: it gives an empty list and marks a solo operator. The 500 below
  // gives its message and no list.
  sandbox.switches.faults['/player-sync/players'] = { status: 409 };
  assert.deepEqual(await page.ask('get-org-players'), { enabled: true, players: [], soloOperator: true });
  sandbox.switches.faults['/player-sync/players'] = { status: 500, message: 'Out of order' };
  assert.deepEqual(await page.ask('get-org-players'), { enabled: true, error: 'Out of order' });
  // The fault of 500 is still set, so this answer comes from the missing sign-in and not from the
  // server.
  await page.ask('clear-token');
  assert.deepEqual(await page.ask('get-org-players'), { enabled: true, error: 'Not signed in' });
});
