/*
 * Checks the record that songs and calls share in a phone game: which songs phones mark, how long
 * they hold them back, and when a wrong call locks its player. Order matters throughout, because a
 * song lifts the locks and a call is judged by how many songs had played when it was noted.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { CALL_LATE_MESSAGE, CALL_LOCKED_MESSAGE } from '../common/phone-game/messages.ts';
import {
  afterRejectedCall,
  callLocked,
  historyFor,
  liftLocks,
  noteCall,
  type PlayRecord,
  pageProtocol,
  recordPlayed,
  revealInMs,
} from './played-songs.ts';

/**
 * The maps for calls and locks are left out, so the functions have to create them on first use.
 */
const newGame = (): PlayRecord => ({ playedVideos: [], unmarkedVideos: [], revealAt: new Map() });

test('phones mark a song that any of them saw played under auto-mark, and hold it back once', () => {
  const game = newGame();
  const play = (id: string, autoMarkOn: boolean, now: number) =>
    recordPlayed(game, id, { autoMarkOn, delaySeconds: 20, now }).autoMark;
  // A song first played without auto-mark stays unmarked until a play with it, as b shows. From
  // then on it stays marked, even when auto-mark is off again.
  const plays: [id: string, autoMarkOn: boolean, marked: boolean][] = [
    ['a', true, true],
    ['b', false, false],
    ['a', false, true],
    ['b', true, true],
    ['b', false, true],
    ['c', false, false],
  ];
  for (const [time, [id, autoMarkOn, marked]] of plays.entries()) {
    assert.equal(play(id, autoMarkOn, time * 1000), marked, `${id} at ${time} s`);
  }
  // a was first played at 0 with a delay of 20 s, so 15 s remain at 5 s; its replay at 2 s does
  // not start the wait anew. b first played without auto-mark, so it was never held back.
  assert.deepEqual(revealInMs(game, 5000), { a: 15_000 });
  assert.deepEqual(revealInMs(game, 20_000), {});
  assert.deepEqual(historyFor(game, 2), [['a', 'b', 'a', 'b', 'b', 'c'], ['c']]);
  // A page of protocol 1 would count c as marked, so c is left out of its list.
  assert.deepEqual(historyFor(game, 1), [['a', 'b', 'a', 'b', 'b'], []]);
});

test('a wrong call waits for the next song under paper rules, and nowhere else', () => {
  const off = { autoMarkOn: false, pattern: 'full:' };
  const locked = { locked: true, message: CALL_LOCKED_MESSAGE };
  const cases: [what: string, made: typeof off, songBetween: boolean, autoMarkNow: boolean, notice: object | null][] = [
    ['as on paper', off, false, false, locked],
    ['a song since may have been theirs', off, true, false, { locked: false, message: CALL_LATE_MESSAGE }],
    ['made under auto-mark', { ...off, autoMarkOn: true }, false, false, null],
    ['judged under auto-mark', off, false, true, null],
    ['made under another pattern', { ...off, pattern: 'cross:' }, false, false, null],
  ];
  for (const [what, made, songBetween, autoMarkNow, notice] of cases) {
    const game = newGame();
    noteCall(game, 'call', made);
    // The note was made at 0 songs; this makes it 1, and the difference spares the player the
    // lock.
    if (songBetween) recordPlayed(game, 'song', { autoMarkOn: false, delaySeconds: 0, now: 0 });
    assert.deepEqual(afterRejectedCall(game, 'call', 'sam', autoMarkNow, 'full:'), notice, what);
    assert.equal(callLocked(game, 'sam'), notice === locked, what);
  }

  // Both calls wait before either is judged, so the second finds the player locked and told
  // already.
  const game = newGame();
  for (const call of ['first', 'second']) noteCall(game, call, off);
  afterRejectedCall(game, 'first', 'sam', false, 'full:');
  assert.equal(afterRejectedCall(game, 'second', 'sam', false, 'full:'), null, 'they know already');
  liftLocks(game);
  assert.equal(callLocked(game, 'sam'), false);
});

test('a page without a sensible protocol is one of the first', () => {
  // Only text is converted: [3] would turn into 3 through Number, but a list counts as no
  // protocol.
  const cases: [protocol: unknown, read: number][] = [
    [2, 2],
    ['2', 2],
    [0, 1],
    [-4, 1],
    ['new', 1],
    [undefined, 1],
    [Number.POSITIVE_INFINITY, 1],
    [[3], 1],
  ];
  for (const [protocol, read] of cases) assert.equal(pageProtocol({ protocol }), read);
});
