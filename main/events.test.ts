import assert from 'node:assert/strict';
import { test } from 'node:test';
import { setImmediate as nextTurn } from 'node:timers/promises';
import { announce, on, onceATurn } from './events.ts';

test('a listener that fails is logged, and neither the caller nor the next listener notices', async (context) => {
  const log = context.mock.method(console, 'error', () => {});
  const heard: unknown[] = [];
  on('round-changed', () => {
    throw new Error('at once');
  });
  on('round-changed', async () => {
    throw new Error('later');
  });
  on('round-changed', (over) => {
    heard.push(over);
  });
  announce('round-changed');
  announce('round-changed', 'new-round');
  assert.deepEqual(heard, [undefined, 'new-round']);
  await nextTurn();
  assert.equal(log.mock.callCount(), 4);
});

test('work that reads everything afresh runs once for all news of a turn, and again for later ones', async () => {
  let runs = 0;
  on(
    'library-folder-changed',
    onceATurn(() => {
      runs += 1;
    }),
  );
  announce('library-folder-changed');
  announce('library-folder-changed');
  assert.equal(runs, 0);
  await nextTurn();
  assert.equal(runs, 1);
  announce('library-folder-changed');
  await nextTurn();
  assert.equal(runs, 2);
});
