/*
 * Sets up the one shared `state` object by hand and checks what the card rules read out of it.
 * Each test deals cards, writes played songs and settings into `state`, then compares wins, marks,
 * and gold or framed squares with expected values. The hints are taken through `shownVideos`, so
 * held songs are filtered as they are for the player. Since every test writes to the same object,
 * the reset before each one keeps them independent.
 */
import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';
import type { PhoneCard } from '../../../lib/common/phone-game/protocol.ts';
import { phoneCard, rowOf } from '../../../test/support/phone-deck.ts';
import { state } from '../state.ts';
import { cardHasWon, cardHints, doubledSongs, markState, shownVideos } from './rules.ts';

/**
 * A shallow copy: its Sets and Maps are the very objects `state` holds, so values put into them
 * would survive a reset from this copy alone.
 */
const AT_LOAD = { ...state };

const hold = (card: PhoneCard, songs: readonly string[], changes: Partial<typeof state> = {}) =>
  Object.assign(state, { cardsData: [card], playedVideos: new Set(songs) }, changes);

beforeEach(() => {
  const empty = { manualOverrides: new Map(), pendingVideos: new Set(), unmarkedVideos: new Set() };
  // Later arguments win, so the fresh collections replace the shared ones from `AT_LOAD`. Protocol
  // 2 with the host's auto-mark on keeps `paperRules` false until a test turns that off.
  Object.assign(state, AT_LOAD, empty, { hostProtocol: 2, hostAutoMark: true, autoMark: true });
});

/** Squares as "row column", so that a case reads like the card. */
const hints = (card: PhoneCard) => {
  const { winning, required } = cardHints(card, shownVideos());
  const size = card.grid.length;
  // On a card of size 4, index 7 becomes "13": row 7 / 4 rounded down, column 7 % 4. Squares come
  // in the order they entered the Set, which is by line and not by play.
  const names = (squares: Set<number>) =>
    [...squares].map((index) => `${Math.floor(index / size)}${index % size}`).join(' ');
  return { gold: names(winning), framed: names(required) };
};

const songs = (card: PhoneCard, squares: string) => squares.split(' ').map((square) => `${card.number}-${square}`);

test('every complete line is gold, and the one square missing from a line is framed', () => {
  const four = phoneCard(1);
  const free = phoneCard(1, { size: 5, free: true });
  const plain = phoneCard(1, { size: 5 });
  // In the 'd-vertical' case column 0 is full, yet nothing is gold, because one line there spans
  // both columns. On the free card the centre 22 counts as marked but is never gold; on the plain
  // card it is missing from both diagonals and still framed once.
  const cases: [card: PhoneCard, patternType: string, played: string, gold: string, framed: string][] = [
    [four, 'horizontal', '00 01 02 03 20 21 22 23 10 11 12', '00 01 02 03 20 21 22 23', '13'],
    [four, 'd-vertical', '00 10 20 30 01 11 21', '', '31'],
    [free, 'cross', '11 33 44 04 13 31 40', '', '00'],
    [free, 'cross', '00 11 33 44 04 13 31 40', '00 11 33 44 04 13 31 40', ''],
    [plain, 'cross', '00 11 33 44 04 13 31 40', '', '22'],
    [four, 'corners', '00 03 30', '', '33'],
    [four, 'none such', '00 01 02 03', '', ''],
  ];
  for (const [card, patternType, played, gold, framed] of cases) {
    hold(card, songs(card, played), { patternType });
    assert.deepEqual(hints(card), { gold, framed }, `${patternType}: ${played}`);
  }

  hold(four, songs(four, '00 01 02'), { patternType: 'horizontal', showNextRequired: false });
  assert.equal(hints(four).framed, '', 'the host has switched the frames off');
  hold(free, [], {
    patternType: 'custom',
    customPatternMask: plain.grid.map(() => [false, false, true, false, false]),
  });
  assert.equal(hints(free).framed, '', 'before the first song nothing is framed');
});

test('a song inside its delay wins at once, but shows only where the player has found it', () => {
  const card = phoneCard(1);
  const row = rowOf(card, 0);
  hold(card, row, { pendingVideos: new Set(['1-03']) });
  assert.equal(cardHasWon(card), true);
  assert.equal(markState(1, '1-03'), false);
  assert.deepEqual(hints(card), { gold: '', framed: '03' });
  // The key is card 1, then song "1-03". `songOf` cuts at the first "-" only, so the song's own
  // dash survives and `shownVideos` lets the held song through.
  state.manualOverrides.set('1-1-03', true);
  assert.equal(hints(card).gold, '00 01 02 03');
});

test('a song played with auto-mark off counts where the player has marked it', () => {
  const card = phoneCard(1);
  hold(card, rowOf(card, 0), { unmarkedVideos: new Set(['1-03']) });
  assert.deepEqual([cardHasWon(card), markState(1, '1-03')], [false, false]);
  state.manualOverrides.set('1-1-03', true);
  assert.deepEqual([cardHasWon(card), markState(1, '1-03')], [true, true]);
  state.manualOverrides.set('1-1-00', false);
  // `countsOnCard` asks for a mark only on songs in `unmarkedVideos`, so a false override changes
  // what `markState` says but not the win.
  assert.equal(cardHasWon(card), true, 'a played square left unmarked still wins');
});

test("on paper rules the player's marks alone win, and the phone points nothing out", () => {
  const card = phoneCard(1);
  const row = rowOf(card, 0);
  hold(card, row, { hostAutoMark: false, autoMark: false });
  assert.deepEqual([cardHasWon(card), hints(card)], [false, { gold: '', framed: '' }]);
  for (const song of row) state.manualOverrides.set(`1-${song}`, true);
  assert.deepEqual([cardHasWon(card), hints(card)], [true, { gold: '', framed: '' }]);
  // Wins are filtered out of `playedVideos`, so a mark whose song is not in there counts for
  // nothing.
  state.playedVideos.delete('1-00');
  assert.equal(cardHasWon(card), false, 'a square marked too early waits for its song');
});

test('a double fills two squares of the hand, and the free squares are none', () => {
  const cards = [phoneCard(1, { size: 3, free: true }), phoneCard(2, { size: 3, free: true })];
  // Gives the second card a song of the first. Were the square not found, the id would land on a
  // throwaway object and the assertion would fail.
  Object.assign(cards[1]?.grid[0]?.[0] ?? {}, { id: '1-00' });
  state.cardsData = cards;
  assert.deepEqual([...doubledSongs()], ['1-00']);
});
