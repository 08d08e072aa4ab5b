/*
 * Checks how long the refresh timer waits for handmade tokens, with the clock frozen so that each
 * delay is an exact number.
 */
import assert from 'node:assert/strict';
import { mock, test } from 'node:test';
import { clockAhead, renewalDelay } from './access-token.ts';

const MINUTE = 60;
const DAY = 24 * 60 * MINUTE;

test('a token is renewed with a fifth of its life left, never in a hurry and never too late for the timer', () => {
  mock.timers.enable({ apis: ['Date'], now: 1_800_000_000_000 });
  const token = (claims: object) => `header.${Buffer.from(JSON.stringify(claims)).toString('base64url')}.signature`;
  const issued = (secondsAgo: number, life: number) => {
    const iat = 1_800_000_000 - secondsAgo;
    return token({ iat, exp: iat + life });
  };
  // An hour's token keeps 12 minutes, so it waits 48. The ended one was due 2 minutes ago and gets
  // the minimum of 30 seconds; 72 of 90 days exceed the longest timer and are cut to it.
  const cases: [name: string, token: string, delay: number | null][] = [
    ['an hour long', issued(0, 60 * MINUTE), 48 * MINUTE * 1000],
    ['ended just now', issued(10 * MINUTE, 10 * MINUTE), 30_000],
    ['longer than a timer can wait', issued(0, 90 * DAY), 2 ** 31 - 1],
    ['without an issue time', token({ exp: 1_800_003_600 }), null],
    ['without claims', token([]), null],
    ['no web token', 'nonsense', null],
  ];
  for (const [name, given, delay] of cases) assert.equal(renewalDelay(given, 0), delay, name);

  // By this clock the token was issued a day ago, so the clock counts as a day ahead, and adding
  // that day gives 48 minutes again.
  const fromAnotherClock = issued(DAY, 60 * MINUTE);
  assert.equal(renewalDelay(fromAnotherClock, clockAhead(fromAnotherClock)), 48 * MINUTE * 1000);
});
