/*
 * Checks which question, if any, stands between the host and the next screen. The guard that a
 * screen sets is shared by the whole module, so each test keeps its release function for the
 * clean-up after it.
 */
import assert from 'node:assert/strict';
import { afterEach, test } from 'node:test';
import { questionBefore } from './follow-entry.ts';
import { setLeaveGuard } from './leave-guard.ts';

let release = () => {};
// Wrapped in a function so that it calls the release of the test that just ran, not the empty one
// set at the start.
afterEach(() => release());

const titleBefore = (...[target, current, gameStarted]: Parameters<typeof questionBefore>) =>
  questionBefore(target, current, gameStarted)?.title;

const UNSAVED = { title: 'Leave?', confirm: 'Yes' };

// The running game goes first: on Play Game its question is given and the guard isn't consulted.
test('a running game asks before Play Game is left, and only then', () => {
  release = setLeaveGuard(() => assert.fail('the screen must not be asked as well'));
  assert.equal(titleBefore('/', '/play', true), 'Leave the game?');
  assert.equal(titleBefore('/play', '/play', true), undefined);
  release();
  assert.equal(titleBefore('/videos', '/', true), undefined);
  assert.equal(titleBefore('/', '/play', false), undefined);
});

test('a screen with unsaved edits can ask first, but not hold the host back by failing', () => {
  release = setLeaveGuard(() => UNSAVED);
  assert.equal(titleBefore('/', '/card-themes', false), 'Leave?');
  assert.equal(titleBefore('/card-themes', '/card-themes', false), undefined);
  // Takes the place of the guard above without a release in between. Its error must count as no
  // question.
  release = setLeaveGuard(() => {
    throw new Error('broken screen');
  });
  assert.equal(titleBefore('/', '/card-themes', false), undefined);
});

// The first guard asks nothing, so "Leave?" can only come from the second, still in place after
// the first was released.
test("a screen's late clean-up keeps the next screen's guard", () => {
  const releaseFirst = setLeaveGuard(() => null);
  release = setLeaveGuard(() => UNSAVED);
  releaseFirst();
  assert.equal(titleBefore('/', '/card-themes', false), 'Leave?');
});
