/*
 * Checks the two halves of the remote's state: the snapshot built from calls, verdicts and sounds,
 * and the checks that events move from one state to the next. The second half replays short lists
 * of events with `after` and reduces each outcome to a word, so that a whole table of transitions
 * can be compared as text.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { RemoteCheck, RemoteCheckKind } from '../common/remote/snapshot.ts';
import {
  buildRemoteSnapshot,
  emptyChecks,
  nextChecks,
  type RemoteCheckEvent,
  type RemoteChecks,
  shownCheck,
} from './remote-bingo.ts';

const call = (callId: string, playerId: string) => ({
  callId,
  playerId,
  playerName: playerId,
  cardNumber: 4,
  issuedCards: [4, 9],
  timeCalled: '2026-03-01T20:00:00.000Z',
});

test('every player is listed once, with what is known of their oldest call', () => {
  const verdict = [{ cardNumber: 4, isWin: true }];
  // Ana's later call is dropped although it has a verdict of its own. A verdict of null counts as
  // settled, while a call with no entry at all is still pending.
  const { calls, clearOffered } = buildRemoteSnapshot({
    calls: [call('first', 'ana'), call('second', 'ben'), call('third', 'ana'), call('fourth', 'cem')],
    verdicts: { first: verdict, second: null, third: [] },
  });
  assert.deepEqual(
    calls.map(({ callId, verdict, pending }) => ({ callId, verdict, pending })),
    [
      { callId: 'first', verdict, pending: false },
      { callId: 'second', verdict: null, pending: false },
      { callId: 'fourth', verdict: undefined, pending: true },
    ],
  );
  assert.equal(clearOffered, true);
});

test('the sounds of the bar come by title, whatever its case and accents', () => {
  // Only 0 hides a sound; null and undefined show it like 1. "Élan" and "elan" compare as equal
  // and so keep the order given here, and the strict comparison below also proves that `filename`
  // is not passed on.
  const sounds = [
    ['Élan', 1],
    ['buzzer', 1],
    ['Hidden', 0],
    ['elan', null],
    ['Airhorn', undefined],
  ].map(([title, show_in_bar]) => ({ id: `${title}`, title, filename: '/secret', show_in_bar }));
  const snapshot = buildRemoteSnapshot({ sounds: sounds as never });
  assert.deepEqual(
    snapshot.sounds,
    ['Airhorn', 'buzzer', 'Élan', 'elan'].map((title) => ({ id: title, title })),
  );
});

const dispatched: RemoteCheckEvent = { state: 'dispatched', playerName: 'Ana' };
const busy: RemoteCheckEvent = { state: 'busy', playerName: 'Ana' };
const result: RemoteCheckEvent = { state: 'result', isWin: true, cardNumber: 4, cards: [], playerName: 'Ana' };
/**
 * Replays the events in order on one window's check, starting from `checks`, so a state built for
 * one window can be carried into the other.
 */
const after = (events: readonly RemoteCheckEvent[], kind: RemoteCheckKind = 'digital', checks = emptyChecks()) =>
  events.reduce((held: RemoteChecks, event) => nextChecks(held, kind, event).checks, checks);

const stateOf = (check: RemoteCheck | null) => {
  if (!check) return 'empty';
  if (check.pending) return 'pending';
  return check.busy ? 'busy' : 'finished';
};

const said = { message: 'Why' };
/**
 * The order of these keys is the order of the words in each row of the table below, so a new event
 * needs a word at the same place in all rows.
 */
const events: Record<string, RemoteCheckEvent> = {
  dispatched,
  busy,
  result,
  error: { state: 'error', ...said },
  refused: { state: 'refused', ...said },
  expired: { state: 'expired', ...said },
  done: { state: 'done' },
  gone: { state: 'gone' },
};

/** What each event makes of a check, and whether the phones hear the event's message. */
for (const [from, before, moves] of [
  ['empty', [], 'pending busy finished empty! empty! empty empty empty'],
  ['pending', [dispatched], 'pending busy finished empty! empty! empty! empty empty'],
  ['busy', [dispatched, busy], 'busy busy finished empty! busy! busy empty empty'],
  ['finished', [busy, result], 'finished busy finished finished! finished! finished empty empty'],
] as const) {
  test(`what becomes of a check that is ${from}`, () => {
    const checks = after(before);
    // Each event is applied to the same starting `checks`, not to the outcome of the one before,
    // so `nextChecks` must leave what it is given unchanged. For a busy check, "refused" gives
    // "busy!": it stays busy and the message is passed on.
    const became = Object.values(events).map((event) => {
      const next = nextChecks(checks, 'digital', event);
      return stateOf(next.checks.digital) + (next.notice === 'Why' ? '!' : '');
    });
    assert.equal(became.join(' '), moves);
  });
}

test('a check that ends brings back the one of the other window', () => {
  const paper = after([{ state: 'result', isWin: false, cardNumber: 7, cards: [] }], 'paper');
  // Built on top of `paper`, so both windows hold a finished check and ending either one must
  // reveal the other.
  const both = after([result], 'digital', paper);
  assert.equal(shownCheck(both)?.kind, 'digital');
  assert.equal(shownCheck(after([{ state: 'done' }], 'digital', both))?.kind, 'paper');
  assert.equal(shownCheck(after([{ state: 'done' }], 'paper', both))?.kind, 'digital');
});

test('a check that failed is no win, and keeps its reason short', () => {
  // The event still says `isWin: true`, so the error has to outweigh it; its 500 characters are
  // cut to 300.
  const check = shownCheck(after([{ ...result, error: 'x'.repeat(500) }]));
  assert.equal(check?.isWin, false);
  assert.equal(check?.error?.length, 300);
});
