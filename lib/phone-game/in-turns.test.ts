/*
 * Floods the queue from one phone to show that another still gets every second turn and that the
 * excess is dropped.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { setImmediate as nextTurn } from 'node:timers/promises';
import { inTurns } from './in-turns.ts';

test('phones have their turns, however much one of them asks, and others the time in between', async () => {
  const inTurn = inTurns();
  const done: string[] = [];
  // Lines are keyed by object identity, so two empty objects are two phones.
  const [loud, quiet] = [{}, {}];
  const work = (name: string) => () => {
    done.push(name);
    for (const end = performance.now() + 20; performance.now() < end; );
  };
  for (let asked = 1; asked <= 1000; asked += 1) inTurn(loud, work(`loud ${asked}`));
  for (const name of ['quiet 1', 'quiet 2']) inTurn(quiet, work(name));
  await nextTurn();
  assert.deepEqual(done, ['loud 1']);
  // 20 kept from the loud phone plus 2 from the quiet one.
  while (done.length < 22) await nextTurn();
  assert.deepEqual(done.slice(0, 5), ['loud 1', 'quiet 1', 'loud 2', 'quiet 2', 'loud 3']);
  await nextTurn();
  assert.deepEqual([done.length, done.at(-1)], [22, 'loud 20']);
});
