/*
 * Runs the noting and reporting of milestones against a real HTTP server on this machine and a
 * test database. The server keeps each report, and tests steer its answer through the shared
 * status and whileAnswering. The sign-in is played by the token variable and the database rows,
 * which signIn sets together.
 */
import assert from 'node:assert/strict';
import { once } from 'node:events';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { after, beforeEach, mock, test } from 'node:test';
import type { MilestoneRow } from '../../lib/account/milestones.ts';
import { openTestDatabase } from '../../test/support/database.ts';
import { rows, run } from '../database/index.ts';
import { noteMilestone } from './milestones.ts';
import { reportMilestonesAs, sendMilestones } from './milestones-report.ts';

/** The account server: keeps what it is told and answers with `status`. */
const reports: { token: string | undefined; milestones: { name: string; at: string; detail: unknown }[] }[] = [];
let status = 204;
let whileAnswering: (() => void) | undefined;
const server = createServer(async (request, response) => {
  const body = await new Response(request).text();
  if (request.method === 'POST' && request.url === '/api/v1/milestones') {
    reports.push({ token: request.headers.authorization, ...JSON.parse(body) });
  }
  // Runs after the report is kept but before the answer leaves, so a test can act while the sender
  // is still waiting.
  whileAnswering?.();
  response.writeHead(status).end();
}).listen(0, '127.0.0.1');
// The port is chosen by the system, and server.address() has none to give before the server
// listens.
await once(server, 'listening');
after(() => server.close());

let token: string | null = null;
reportMilestonesAs({
  serverUrl: `http://127.0.0.1:${(server.address() as AddressInfo).port}/api/v1`,
  freshToken: async () => token,
});

const signIn = (account: string) => {
  token = `token of ${account}`;
  run('UPDATE profiles SET id = ?', account);
  // Noting only needs a token that is not empty in this row to count the account as signed in. The
  // token that the server sees comes from the variable.
  run(`INSERT OR REPLACE INTO auth_tokens (id, authToken) VALUES (1, 'encrypted')`);
};

beforeEach(() => {
  openTestDatabase();
  run('DELETE FROM usage_milestones');
  // Mocked timers cannot be enabled a second time without a reset. Only the date is mocked, so
  // requests keep their real timers.
  mock.timers.reset();
  mock.timers.enable({ apis: ['Date'], now: new Date('2026-12-04T20:00:00.000Z') });
  reports.length = 0;
  status = 204;
  whileAnswering = undefined;
  token = null;
});

const noted = () => rows<MilestoneRow>('SELECT * FROM usage_milestones ORDER BY rowid');
const names = () => reports.map(({ milestones }) => milestones.map(({ name }) => name).join(' '));

// That a report went out is remembered in the module, and beforeEach does not clear it. This test
// therefore has to come before any other that sends a report with success.
test('the first report of a run goes out empty; after that only what is new, once', async (context) => {
  const warn = context.mock.method(console, 'warn', () => {});
  run('UPDATE profiles SET id = ?', 'host');
  await sendMilestones();
  assert.deepEqual(names(), [], 'nobody is signed in');

  signIn('host');
  status = 500;
  noteMilestone('playlist_built', { via: 'editor' });
  await sendMilestones();
  assert.equal(noted()[0]?.sent_at, null);
  assert.deepEqual(warn.mock.calls[0]?.arguments, ['Milestones not sent (500); will try again after the next sync.']);

  status = 200;
  // The refused report did not count as the first of the run, so with the table empty the next one
  // goes out with no milestones. The one after it stays at home.
  run('DELETE FROM usage_milestones');
  await sendMilestones();
  await sendMilestones();
  noteMilestone('playlist_built', { via: 'editor' });
  await sendMilestones();
  await sendMilestones();
  assert.deepEqual(names(), ['playlist_built', '', 'playlist_built']);
  assert.deepEqual(reports[2], {
    token: 'Bearer token of host',
    milestones: [{ name: 'playlist_built', at: '2026-12-04T20:00:00.000Z', detail: { via: 'editor' } }],
  });
});

test('only the first time counts, for each account', async () => {
  noteMilestone('media_imported', { count: 3 });
  mock.timers.tick(1000);
  signIn('host');
  noteMilestone('media_imported', { count: 5 });
  noteMilestone('media_imported', { count: 7 });
  noteMilestone('had_a_drink');
  // This row belongs to neither nobody nor the host, so the report must leave it out and leave it
  // unsent.
  run(`INSERT INTO usage_milestones (name, owner, at) VALUES ('game_played', 'somebody else', '')`);
  assert.deepEqual(
    noted().map(({ name, owner, detail }) => [name, owner, detail]),
    [
      ['media_imported', '', '{"count":3}'],
      ['media_imported', 'host', '{"count":5}'],
      ['game_played', 'somebody else', null],
    ],
  );

  // Two rows bear the name media_imported, one noted before the sign-in and one after. One entry
  // goes out, the earlier with count 3, and both rows are marked as sent.
  await sendMilestones();
  assert.deepEqual(reports[0]?.milestones, [
    { name: 'media_imported', at: '2026-12-04T20:00:00.000Z', detail: { count: 3 } },
  ]);
  assert.deepEqual(
    noted().map(({ sent_at }) => !!sent_at),
    [true, true, false],
  );
});

test('a burst makes one report, and what comes during one makes one more', async () => {
  // Only here: requests set timers too, and those do not survive a change of clocks.
  mock.timers.reset();
  mock.timers.enable({ apis: ['Date', 'setTimeout'] });
  signIn('host');
  const reported = () => {
    const { promise, resolve } = Promise.withResolvers<void>();
    whileAnswering = resolve;
    return promise;
  };
  let answered = reported();
  noteMilestone('media_imported');
  mock.timers.tick(4999);
  noteMilestone('playlist_built');
  // The second milestone came at 4999 and started the wait of 5000 anew, so the report is due at
  // 9999. The clock now stands at 9998.
  mock.timers.tick(4999);
  assert.equal(reports.length, 0);
  mock.timers.tick(1);
  await answered;
  assert.deepEqual(names(), ['media_imported playlist_built']);

  // The answer is still on its way.
  noteMilestone('game_played');
  // Both calls find a report under way. They return at once and leave word that one more is
  // needed, so there is still one report.
  const second = sendMilestones();
  const third = sendMilestones();
  await Promise.all([second, third]);
  assert.equal(reports.length, 1);
  answered = reported();
  // The next wait only starts once the first answer has been dealt with, which takes real turns of
  // the event loop. So each round lets one pass and then moves the clock by the full 5000.
  while (reports.length === 1) {
    await new Promise(setImmediate);
    mock.timers.tick(5000);
  }
  await answered;
  assert.deepEqual(names(), ['media_imported playlist_built', 'game_played']);
});
