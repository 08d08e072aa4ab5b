/*
 * Checks the PIN guard against a clock that the tests move by hand, so that locks of many minutes
 * pass at once. Each test makes its own guard, while the clock is shared and set back to 0 before
 * each test. The guess helper feeds in wrong PINs and can advance the clock after each of them.
 */
import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';
import { createPinGuard } from './remote-pin.ts';

const PIN = '4711';
const MINUTE = 60_000;

let time = 0;
beforeEach(() => {
  time = 0;
});
const newGuard = () => createPinGuard({ now: () => time });

/** So many wrong PINs, one every `pace` milliseconds, and what the guard says to the last. */
const guess = (guard: ReturnType<typeof newGuard>, count: number, pace = 0) => {
  let answer = '';
  for (let turn = 0; turn < count; turn += 1, time += pace) answer = guard.check('0000', PIN);
  return answer;
};

test('ten guesses within a minute lock out the right PIN too, and are counted no further', () => {
  const guard = newGuard();
  // The right PIN that follows does not wipe out these nine, so a single further guess makes ten
  // and locks.
  assert.equal(guess(guard, 9), 'wrong');
  assert.equal(guard.check(PIN, PIN), 'ok');
  assert.equal(guess(guard, 1), 'locked');
  time = MINUTE - 1;
  assert.equal(guard.check(PIN, PIN), 'locked');
  assert.equal(guess(guard, 50), 'locked');
  // The fifty guesses during the lock return before the count is raised.
  assert.equal(guard.failures(), 10);
  time = MINUTE;
  assert.equal(guard.check(PIN, PIN), 'ok');
});

test('only guesses of the last minute lock', () => {
  const guard = newGuard();
  guess(guard, 1);
  // The first guess is now exactly 60,000 ms old and no longer counts, so nine more stay below the
  // limit of ten.
  time = MINUTE;
  assert.equal(guess(guard, 9), 'wrong');
  assert.equal(guess(guard, 1), 'locked');
});

test('every lock is twice as long as the one before, up to a quarter of an hour', () => {
  // Six rounds of ten are 60 wrong PINs; the usual limit of 30 would close the guard in the third
  // round.
  const guard = createPinGuard({ now: () => time, maxSessionFails: 1000 });
  for (const minutes of [1, 2, 4, 8, 15, 15]) {
    assert.equal(guess(guard, 10), 'locked');
    time += minutes * MINUTE - 1;
    assert.equal(guard.check(PIN, PIN), 'locked', `${minutes} minutes`);
    time += 1;
    assert.equal(guard.check(PIN, PIN), 'ok', `${minutes} minutes`);
  }
});

test('the thirtieth guess closes the PIN for good, however slowly it comes; a phone that is in stays in', () => {
  const guard = newGuard();
  const pass = guard.issuePass();
  assert.match(pass, /^[\da-f]{48}$/);
  // At one guess every 7,500 ms, no more than eight fall within a minute, so no lock comes before
  // the total of 30 is reached.
  assert.equal(guess(guard, 29, MINUTE / 8), 'wrong');
  assert.equal(guess(guard, 1), 'closed');
  time += 24 * 60 * MINUTE;
  assert.equal(guard.check(PIN, PIN), 'closed');
  assert.equal(guard.failures(), 30);
  assert.equal(guard.checkPass(pass), true);

  guard.reset();
  assert.equal(guard.check(PIN, PIN), 'ok');
  assert.equal(guard.failures(), 0);
  assert.equal(guard.checkPass(pass), false);
});

test('a PIN is a text, and there is none before the remote runs', () => {
  const guard = newGuard();
  // The comparison converts nothing, and an empty or null actual PIN matches nothing, not even the
  // same empty text.
  for (const [pin, actual] of [
    [4711, PIN],
    [[PIN], PIN],
    [undefined, null],
    ['', ''],
  ] as const) {
    assert.equal(guard.check(pin, actual), 'wrong');
  }
  for (const pass of ['', undefined, 'f'.repeat(48)]) assert.equal(guard.checkPass(pass), false);
});
