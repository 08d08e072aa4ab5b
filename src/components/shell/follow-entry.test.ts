import assert from 'node:assert/strict';
import { afterEach, test } from 'node:test';
import { followEntry } from './follow-entry.ts';
import { setLeaveGuard } from './leave-guard.ts';

let release = () => {};
afterEach(() => release());

test('a running game asks before Play Game is left, and only then', () => {
  release = setLeaveGuard(() => assert.fail('the screen must not be asked as well'));
  assert.equal(followEntry('/', '/play', true), 'ask');
  assert.equal(followEntry('/play', '/play', true), 'go');
  release();
  assert.equal(followEntry('/videos', '/', true), 'go');
  assert.equal(followEntry('/', '/play', false), 'go');
});

test('a screen with unsaved edits can hold the host back, but not by failing', () => {
  release = setLeaveGuard(() => false);
  assert.equal(followEntry('/', '/card-themes', false), 'stay');
  assert.equal(followEntry('/card-themes', '/card-themes', false), 'go');
  release = setLeaveGuard(() => {
    throw new Error('broken screen');
  });
  assert.equal(followEntry('/', '/card-themes', false), 'go');
});

test("a screen's late clean-up keeps the next screen's guard", () => {
  const releaseFirst = setLeaveGuard(() => true);
  release = setLeaveGuard(() => false);
  releaseFirst();
  assert.equal(followEntry('/', '/card-themes', false), 'stay');
});
