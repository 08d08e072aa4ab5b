/*
 * Runs the sync queue against the sandbox account server: records go into a test database, are
 * queued and sent in batches, and then both the logged requests and the rows of sync_outbox are
 * read back. Tests start a sync by calling the sync functions directly or, as the host does, by
 * asking through the page. Faults set on the sandbox decide how the server answers. Database,
 * sign-in and request log are renewed before each test, while registrations and the console page
 * are shared by them all.
 */
import assert from 'node:assert/strict';
import { beforeEach, mock, test } from 'node:test';
import type { OutboxItem } from '../../lib/sync/outbox.ts';
import { TRIAL_ORGANISATION } from '../../sandbox/profiles.ts';
import { HOST, paths, requests, sandbox } from '../../test/support/account.ts';

/**
 * Awaited imports run after the static ones above, so test/support/account.ts has finished before
 * the first of these is loaded.
 */
const { openTestDatabase } = await import('../../test/support/database.ts');
const { openConsole } = await import('../../test/support/console.ts');
const { until } = await import('../../test/support/until.ts');
const { insertRow, row, rows, run, transaction } = await import('../database/index.ts');
const { registerAccount } = await import('../account/index.ts');
const { registerParticipation } = await import('../participation/index.ts');
const { drainSyncOutbox, queueSync, registerSync, startSyncLoop, stopSyncLoop } = await import('./index.ts');

// Once for the process and not in `beforeEach`: the list behind `registerRecordKinds` grows with
// every call.
registerAccount();
registerSync();
registerParticipation();
const page = await openConsole();
// `console.error` is left alone, so a failure that `quietly` swallows still shows in the output.
for (const level of ['log', 'warn'] as const) mock.method(console, level, () => {});

const account = sandbox.accounts.find(HOST.email);

beforeEach(async () => {
  openTestDatabase();
  run('INSERT INTO general_settings (player_identity_enabled) VALUES (1)');
  sandbox.switches.faults = {};
  // One test takes the organisation away from this shared account, so it is put back here.
  Object.assign(account ?? {}, { organisation_id: TRIAL_ORGANISATION.id });
  await page.ask('login', HOST);
  // Last, so that signing in leaves nothing among the requests that a test counts.
  requests.length = 0;
});

const syncNow = () => page.ask('sync-players-now');
const status = () => page.ask('get-sync-status');
/**
 * By rowid, the order of first queueing: an item that is overwritten while it waits keeps its row
 * and its place.
 */
const queue = () => rows<OutboxItem>('SELECT * FROM sync_outbox ORDER BY rowid');
const sentBatches = () => requests.map(({ body }) => JSON.parse(body));

const addPass = (id: string, changes: Record<string, string> = {}) =>
  insertRow('player_passes', { id, code: `CODE-${id}`, display_name: id, created_at: '', updated_at: '', ...changes });
const addAttendance = (id: string, pass_id: string, changes: Record<string, string> = {}) =>
  insertRow('attendance', { id, pass_id, datetime: '2026-12-04T20:00:00.000Z', created_at: '', ...changes });

test('what was written before there was a queue is sent at the start, once', async () => {
  addPass('sam');
  addPass('left', { deleted_at: '2026' });
  // This Pass has no attendance and stays here, whereas 'left', deleted as well, is sent because a
  // game refers to it.
  addPass('left without a game', { deleted_at: '2026' });
  addAttendance('game', 'sam');
  addAttendance('taken back', 'left', { voided_at: '2026' });
  // No Pass has this id, so `withPassCode` gives null and the attendance is not queued.
  addAttendance('of nobody', 'unknown');
  insertRow('wins', { id: 'win', datetime: '', created_at: '' });
  for (const org_id of ['local', 'earlier']) {
    insertRow('player_consents', { id: org_id, pass_id: 'sam', org_id, granted_at: '2026' });
  }
  const start = async () => {
    startSyncLoop();
    // The second start must add nothing: one batch in all is expected below.
    startSyncLoop();
    // `|| undefined` turns "still draining" into no answer, so the wait ends with the first true.
    await until(async () => !((await status()) as { draining: boolean }).draining || undefined, 'the sync');
    stopSyncLoop();
  };
  await start();
  const [batch, ...more] = sentBatches();
  const sent = Object.entries<{ id: string; pass_code?: string }[]>(batch).flatMap(([entity, records]) =>
    records.map(({ id, pass_code }) => `${entity} ${id} ${pass_code}`),
  );
  // Passes have no `pass_code` field, hence undefined; the win belongs to no Pass, hence null.
  assert.deepEqual(sent.sort(), [
    'attendance game CODE-sam',
    'attendance taken back CODE-left',
    'consents local CODE-sam',
    'passes left undefined',
    'passes sam undefined',
    'wins win null',
  ]);
  assert.equal(more.length, 0);
  const { lastSynced, ...counts } = (await status()) as { lastSynced: string };
  assert.deepEqual(counts, { enabled: true, pending: 0, failed: 0, draining: false });
  assert.equal(lastSynced, queue()[0]?.synced_at);

  await start();
  assert.equal(requests.length, 1, 'what the server has is never sent again');
});

test('a batch is sent at a time, and everything when the host asks', async () => {
  transaction(() => {
    for (let index = 0; index < 450; index++) queueSync('wins', `win ${index}`, { id: `win ${index}` });
  });
  // Win 0 is not due before 2999. The timer passes over it and takes wins 1 to 200; the host's own
  // request sends it all the same.
  run(`UPDATE sync_outbox SET next_attempt_at = '2999', attempts = 11 WHERE entity_id = 'win 0'`);
  assert.deepEqual(await drainSyncOutbox('timer'), { sent: 200, retried: 0, failed: 0 });
  const [{ wins }] = sentBatches();
  assert.deepEqual([wins[0].id, wins[199].id], ['win 1', 'win 200']);

  const both = await Promise.all([syncNow(), drainSyncOutbox('game-end')]);
  // 450 less the 200 already sent leaves 250, which travel as two more requests, three in all.
  // `syncNow` is called first, so the drain for the game's end is the one that finds it running.
  assert.deepEqual(both, [{ sent: 250, retried: 0, failed: 0 }, { skipped: 'already-running' }]);
  assert.equal(requests.length, 3);
  assert.deepEqual(await syncNow(), { sent: 0 });
});

test('nothing is lost to a network that does not answer, or answers with a page of its own', async (context) => {
  queueSync('wins', 'win', { id: 'win' });
  const waits = async () => [((await status()) as { pending: number }).pending, queue()[0]?.last_error];
  sandbox.switches.faults['/player-sync/batch'] = 'drop';
  assert.deepEqual(await syncNow(), { sent: 0, retried: 1, failed: 0 });
  // `storeOutcomes` got no HTTP status, and writes 'unreachable' in its place.
  assert.deepEqual(await waits(), [1, 'unreachable']);
  const [tried] = queue();

  // This answer has status 200 but is not the server's, and must count as no answer.
  const signInPage = context.mock.method(globalThis, 'fetch', async () => new Response('<html>Welcome to our Wi-Fi'));
  assert.deepEqual(await drainSyncOutbox('timer'), { sent: 0 }, 'it waits for its next try');
  assert.deepEqual(await syncNow(), { sent: 0, retried: 1, failed: 0 });
  // The whole row is compared, so a try the host asks for before its time may change neither
  // `attempts` nor `next_attempt_at`.
  assert.deepEqual(queue(), [tried], 'a try ahead of time costs nothing');
  signInPage.mock.restore();

  sandbox.switches.faults = {};
  Object.assign(account ?? {}, { organisation_id: null });
  await syncNow();
  assert.deepEqual(await waits(), [1, 'HTTP 409'], 'a host without an organisation may join one');
  Object.assign(account ?? {}, { organisation_id: TRIAL_ORGANISATION.id });
  assert.deepEqual(await syncNow(), { sent: 1, retried: 0, failed: 0 });
});

test('what the server refused is queued again from what is here, or from the item when nothing is', async () => {
  addPass('sam');
  // The row here has been voided while the item queued next lacks the stamp, which shows later
  // which of the two was sent.
  addAttendance('changed', 'sam', { voided_at: '2026' });
  queueSync('attendance', 'changed', { id: 'changed' });
  queueSync('attendance', 'deleted', { id: 'deleted', pass_code: 'CODE-sam', voided_at: '2026' });
  queueSync('wins', 'imported away', { id: 'imported away' });
  queueSync('badges', 'broken', { id: 'broken' });
  // A payload that is not JSON cannot travel: the drain reports the three others as failed, and
  // the status counts this one as the fourth.
  run(`UPDATE sync_outbox SET payload = '{' WHERE entity_id = 'broken'`);
  sandbox.switches.faults['/player-sync/batch'] = { status: 413 };
  assert.deepEqual(await drainSyncOutbox('timer'), { sent: 0, retried: 0, failed: 3 });
  assert.equal(((await status()) as { failed: number }).failed, 4);

  sandbox.switches.faults = {};
  requests.length = 0;
  // Three are sent: the Pass, which was never queued before, 'changed' as its row now stands, and
  // 'deleted', which has no row, from the payload of its refused item.
  assert.deepEqual(await syncNow(), { sent: 3, retried: 0, failed: 0 });
  const [{ passes, attendance, wins }] = sentBatches();
  assert.deepEqual([passes.length, wins.length], [1, 0]);
  assert.deepEqual(
    attendance.map(({ id, voided_at }: { id: string; voided_at: string }) => [id, voided_at]),
    [
      ['deleted', '2026'],
      ['changed', '2026'],
    ],
  );
  // 'imported away' has no row to be read again and 'broken' no readable payload, so these two
  // remain.
  assert.equal(((await status()) as { failed: number }).failed, 2, 'the others are still told');
});

test('with the switch off or nobody signed in, everything waits as it is', async () => {
  queueSync('wins', 'win', { id: 'win' });
  const before = queue();
  await page.ask('clear-token');
  assert.deepEqual(await syncNow(), { skipped: 'signed-out' });
  run('UPDATE general_settings SET player_identity_enabled = 0');
  // Still signed out at this point, so the answer shows that the switch is looked at before the
  // sign-in.
  assert.deepEqual(await syncNow(), { skipped: 'disabled' });
  assert.deepEqual(await status(), { enabled: false });
  assert.deepEqual(queue(), before);
  assert.deepEqual(paths(), ['POST /auth/logout']);
});

test('what was sent a month ago is emptied and still counts as sent', async () => {
  addPass('sam');
  // Leaves one item sent just now, the fourth row in the count at the end.
  await syncNow();
  const dayAgo = (days: number) => new Date(Date.now() - days * 86_400_000).toISOString();
  for (const [id, synced_at, last_error] of [
    ['old', dayAgo(31), null],
    ['recent', dayAgo(29), null],
    ['refused', dayAgo(31), 'HTTP 413'],
  ]) {
    // The ages lie either side of a month. The refused item is as old as the first but keeps its
    // payload, since `unsentPayload` may still have to read it.
    insertRow('sync_outbox', {
      id,
      entity: 'wins',
      entity_id: id,
      payload: '{"a":1}',
      created_at: '',
      synced_at,
      last_error,
    });
  }
  const { compactSyncOutbox } = await import('./compact.ts');
  await compactSyncOutbox();
  const emptied = rows<{ id: string }>(`SELECT id FROM sync_outbox WHERE payload = '{}'`).map(({ id }) => id);
  assert.deepEqual(emptied, ['old']);
  assert.equal(row<{ count: number }>('SELECT count(*) AS count FROM sync_outbox')?.count, 4);
});
