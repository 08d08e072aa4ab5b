/*
 * Checks how the queue is turned into a batch and how an answer is turned into an outcome for each
 * item. The clock and, where waits are compared, the random source are passed in, so times can be
 * compared exactly. The tests build items with one helper and read the results as short strings of
 * ids or outcomes.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import {
  buildPayload,
  classifyResponse,
  compactionCutoff,
  ENTITIES,
  type OutboxItem,
  sendableItems,
} from './outbox.ts';

const now = new Date('2026-12-04T22:00:00.000Z');
const minutesLater = (minutes: number) => new Date(now.getTime() + minutes * 60_000).toISOString();

/**
 * The server's lists name records by `entity_id`, while outcomes carry the item's own `id`; the
 * two differ here, so that mixing them up would show.
 */
const item = (id: string, changes: Partial<OutboxItem> = {}): OutboxItem => ({
  id,
  entity: 'wins',
  entity_id: `record-${id}`,
  payload: `{"id":"record-${id}"}`,
  created_at: '2026-12-04T20:00:00.000Z',
  attempts: 0,
  next_attempt_at: null,
  last_error: null,
  synced_at: null,
  ...changes,
});
const ids = (items: readonly OutboxItem[]) => items.map(({ id }) => id).join(' ');

test('a batch holds every kind of record, and a damaged item stays out of it', () => {
  const items = [
    item('win'),
    item('broken', { payload: '{' }),
    item('unknown', { entity: 'songs' }),
    item('pass', { entity: 'passes' }),
    item('second win'),
  ];
  assert.equal(ids(sendableItems(items)), 'win pass second win');
  // The unfiltered list goes in on purpose: `buildPayload` has to leave out the damaged and the
  // unknown item by itself.
  const batch = buildPayload(items);
  assert.deepEqual(Object.keys(batch), [...ENTITIES]);
  assert.deepEqual(batch.wins, [{ id: 'record-win' }, { id: 'record-second win' }]);
  assert.deepEqual(batch.passes, [{ id: 'record-pass' }]);
  assert.deepEqual(batch.attendance, []);
});

test('an answer decides over each item: sent, tried again or failed', () => {
  const rejected = [{ id: 'record-a' }];
  // Record a is in both lists, and rejection is looked up first, so a 200 gives it "failed" and
  // only b "retry".
  const skipped = [{ id: 'record-a' }, { id: 'record-b' }];
  const answers: [status: number | undefined, body: unknown, outcomes: string][] = [
    [undefined, undefined, 'retry retry retry'],
    ...[401, 403, 404, 408, 409, 429, 500, 503].map((status): [number, unknown, string] => [
      status,
      { rejected },
      'retry retry retry',
    ]),
    ...[301, 405, 413, 415].map((status): [number, unknown, string] => [status, {}, 'failed failed failed']),
    [400, {}, 'failed failed failed'],
    [400, { rejected: [] }, 'failed failed failed'],
    [400, { rejected }, 'failed retry retry'],
    [200, { rejected, skipped }, 'failed retry synced'],
    [204, undefined, 'synced synced synced'],
    [200, { rejected: 'none', skipped: [null] }, 'synced synced synced'],
  ];
  const items = [item('a'), item('b'), item('c')];
  for (const [status, body, expected] of answers) {
    const outcomes = classifyResponse({ status, body, items, now });
    assert.equal(outcomes.map(({ outcome }) => outcome).join(' '), expected, `status ${status}`);
  }
});

test('waits grow to four hours, and the twelfth failed attempt gives up', () => {
  const waits = [1, 2, 5, 15, 60, 240, 240, 240, 240, 240, 240];
  // The index is the number of attempts already failed, so the item with 0 waits 1 minute and the
  // one with 5 waits 240.
  for (const [attempts, minutes] of waits.entries()) {
    const after = (random: number) =>
      classifyResponse({ items: [item('a', { attempts })], now, random: () => random })[0];
    const retry = { id: 'a', outcome: 'retry', attempts: attempts + 1 };
    assert.deepEqual(after(0), { ...retry, next_attempt_at: minutesLater(minutes) });
    // Half of the 0.2 jitter adds a tenth: 60 minutes become 66.
    assert.deepEqual(after(0.5), { ...retry, next_attempt_at: minutesLater(minutes * 1.1) });
  }
  assert.deepEqual(classifyResponse({ items: [item('a', { attempts: 11 })], now }), [
    { id: 'a', outcome: 'failed', attempts: 12, exhausted: true },
  ]);

  // The item is not due for another 100 minutes, so the missing answer is not counted; otherwise
  // this would be its twelfth attempt and end it.
  const tooSoon = { attempts: 11, next_attempt_at: minutesLater(100) };
  assert.deepEqual(classifyResponse({ items: [item('a', tooSoon)], now }), [{ id: 'a', outcome: 'retry', ...tooSoon }]);
});

test('sent payloads are kept for whole days, thirty unless told otherwise', () => {
  // NaN falls back to the default, a negative number becomes 0 and a fraction is cut off.
  const days: [number | undefined, number][] = [
    [undefined, 30],
    [Number.NaN, 30],
    [-5, 0],
    [2.9, 2],
  ];
  for (const [retainDays, kept] of days) {
    assert.equal(
      compactionCutoff({ now, ...(retainDays !== undefined && { retainDays }) }),
      minutesLater(-kept * 1440),
    );
  }
});
