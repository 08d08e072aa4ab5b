/*
 * Queues jobs that each outlast a slice, to show that the queue yields between them and that late
 * work joins at the end.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { setImmediate as nextTurn } from 'node:timers/promises';
import { inSlices } from './in-slices.ts';

test('much work at once lets others have their turn, and keeps its order', async () => {
  const inTurn = inSlices();
  const done: string[] = [];
  const work = (name: string) => () => {
    done.push(name);
    // Blocks for 20 ms, twice the slice, so each run finishes just one job.
    for (const end = performance.now() + 20; performance.now() < end; );
  };
  for (const name of ['first', 'second']) inTurn(work(name));
  await nextTurn();
  inTurn(work('third'));
  assert.deepEqual(done, ['first']);
  while (done.length < 3) await nextTurn();
  assert.deepEqual(done, ['first', 'second', 'third']);
});
