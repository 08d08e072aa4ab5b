/*
 * Checks how records enter the queue and how the server's answers are written back to it. Every
 * test starts with a test database and Player Passes on, then compares rows of `sync_outbox`.
 * Later states, such as sent or often tried, are written straight into the table instead of being
 * played through.
 */
import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';
import { classifyResponse, type OutboxItem } from '../../lib/sync/outbox.ts';
import { openTestDatabase } from '../../test/support/database.ts';
import { rows, run } from '../database/index.ts';
import { queueSync, storeOutcomes } from './index.ts';

const switchPasses = (on: 0 | 1) => {
  run('DELETE FROM general_settings');
  run('INSERT INTO general_settings (player_identity_enabled) VALUES (?)', on);
};

beforeEach(() => {
  openTestDatabase();
  switchPasses(1);
});

/**
 * Order matters to the tests below, which pick items by position.
 */
const queue = () => rows<OutboxItem>('SELECT * FROM sync_outbox ORDER BY rowid');
const payloads = () => queue().map(({ payload }) => JSON.parse(payload));

test('a record has one waiting item, with its latest state, in its first place', () => {
  queueSync('wins', 'win', { points: 1 });
  queueSync('wins', 'other', {});
  const [first] = queue();
  // Marks the waiting item as failed three times and not due for a long while.
  run(`UPDATE sync_outbox SET attempts = 3, next_attempt_at = '2999', last_error = 'HTTP 500' WHERE entity_id = 'win'`);
  queueSync('wins', 'win', { points: 2 });
  // Queueing again replaced the payload and cleared the attempts, the wait and the error, but kept
  // the same row.
  assert.deepEqual(queue()[0], { ...first, payload: '{"points":2}' });
  assert.equal(queue().length, 2);

  // A sent item is closed: the next change gets a row of its own at the end, and the old payload
  // stays as it was.
  run(`UPDATE sync_outbox SET synced_at = '2026' WHERE entity_id = 'win'`);
  queueSync('wins', 'win', { points: 3 });
  assert.deepEqual(payloads(), [{ points: 2 }, {}, { points: 3 }]);
});

test('with Player Passes off only what takes back sent records is queued', () => {
  switchPasses(0);
  queueSync('wins', 'new', {});
  queueSync('wins', 'gone', { voided_at: 'now' }, { force: true });
  assert.deepEqual(
    queue().map(({ entity_id }) => entity_id),
    ['gone'],
  );
});

test('nothing is queued without a record, and a failure stays in the log', (context) => {
  queueSync('wins', '', {});
  queueSync('wins', 'win', null);
  assert.equal(queue().length, 0);

  const log = context.mock.method(console, 'error', () => {});
  const circle: { self?: object } = {};
  // An object that contains itself cannot become JSON, which makes queueing fail; the error must
  // be logged and not reach the caller.
  circle.self = circle;
  queueSync('wins', 'win', circle);
  assert.deepEqual(
    log.mock.calls.map(({ arguments: [area] }) => area),
    ['Queue sync error:'],
  );
});

test('an item counts as sent only with the payload that travelled', () => {
  for (const id of ['same', 'changed', 'refused']) queueSync('wins', id, { id });
  // Taken before 'changed' is queued again, this stands for what travelled, while the table
  // already holds a newer payload.
  const sent = queue();
  queueSync('wins', 'changed', { id: 'changed', corrected: true });
  const body = { rejected: [{ id: 'refused' }] };
  storeOutcomes(sent, classifyResponse({ status: 200, body, items: sent }), 200);

  const [same, changed, refused] = queue();
  assert.ok(same?.synced_at && !same.last_error);
  // The server took the old payload, so the newer one still waits, with no attempt counted against
  // it.
  assert.deepEqual([changed?.synced_at, changed?.attempts], [null, 0]);
  // A refusal also closes the item; only `last_error` tells it from one that arrived.
  assert.ok(refused?.synced_at);
  assert.deepEqual([refused.last_error, refused.attempts], ['HTTP 200', 1]);

  const rest = [changed as OutboxItem];
  // No status and no body stand for a server that gave no answer, so the item is kept for another
  // try.
  storeOutcomes(rest, classifyResponse({ items: rest }));
  const [, unreachable] = queue();
  assert.deepEqual([unreachable?.synced_at, unreachable?.attempts, unreachable?.last_error], [null, 1, 'unreachable']);
  assert.ok(unreachable?.next_attempt_at);

  // Eleven tries are behind it, so the next failure is the twelfth and the last.
  run(`UPDATE sync_outbox SET attempts = 11, next_attempt_at = NULL WHERE entity_id = 'changed'`);
  const last = queue().filter(({ synced_at }) => !synced_at);
  storeOutcomes(last, classifyResponse({ items: last }));
  assert.equal(queue()[1]?.last_error, 'gave up after too many attempts');
});
