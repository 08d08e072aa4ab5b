/*
 * Compares the tracker, which updates its counts as songs are played, with a full check of every
 * card by checkWinner. Random decks of several sizes are played through one song at a time for
 * each pattern, and both lists must agree after every step. A second test uses a small handmade
 * card for what dealt decks do not cover: squares without a song, a song that stands there
 * repeatedly, and a played list that starts over.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { dice, seed } from '../../test/support/dice.ts';
import { columnRuns, dealCard, FREE_CELL } from '../cards/deal.ts';
import type { CardCell } from '../common/cards/grid.ts';
import { checkWinner } from '../common/game/patterns.ts';
import { shuffled } from '../common/shuffle.ts';
import { createTracker, type DeckCard, type Pattern } from './near-wins.ts';

const songsNamed = (count: number): CardCell[] =>
  Array.from({ length: count }, (_, index) => ({ id: `song ${index}`, title: `Title ${index}`, artist: null }));

const deckOf = (songs: CardCell[], size: number, free?: CardCell): DeckCard[] =>
  Array.from({ length: 30 }, (_, index) => ({
    cardNumber: index + 1,
    grid: dealCard(columnRuns(songs, size, !!free), free),
  }));

/**
 * The top row and the diagonal, for size 3 the rows 111, 010 and 001. It is not symmetric, so
 * mixing up rows and columns would show.
 */
const customMask = (size: number) =>
  Array.from({ length: size }, (_, row) => Array.from({ length: size }, (_, column) => row === 0 || column === row));

test(`a deck counted song by song says of every card what its check would (seed ${seed})`, (context) => {
  // Must come before the decks are dealt and the songs shuffled, or the seed in the test's name
  // could not repeat a failure.
  context.mock.method(Math, 'random', dice(seed));
  const types = 'horizontal vertical diagonal cross corners full d-horizontal d-vertical custom unknown'.split(' ');
  for (const [size, free] of [[3], [4], [5], [5, FREE_CELL]] as const) {
    const songs = songsNamed(size * size + 3);
    const deck = deckOf(songs, size, free);
    // One tracker serves all patterns of a deck, so each change of pattern also tests that old
    // lines and marks are dropped.
    const near = createTracker(deck);
    for (const patternType of types) {
      const pattern: Pattern = { patternType, customMask: patternType === 'custom' ? customMask(size) : null };
      const order = shuffled(songs.map(({ id }) => id));
      // Count 0 comes with a new pattern and marks everything afresh; each later step adds one
      // song and takes the incremental path.
      for (let count = 0; count <= order.length; count += 1) {
        const played = order.slice(0, count);
        const wins = (card: DeckCard, ...more: string[]) =>
          checkWinner(card.grid, [...played, ...more], patternType, pattern.customMask);
        const { bingo, oneToGo } = near(pattern, played);
        assert.deepEqual(
          bingo,
          deck.filter((card) => wins(card)).map(({ cardNumber }) => ({ cardNumber })),
        );
        const expected = deck
          .filter((card) => !wins(card))
          .map(
            (card) =>
              [
                card.cardNumber,
                order
                  .slice(count)
                  .filter((song) => wins(card, song))
                  .sort(),
              ] as const,
          )
          .filter(([, needs]) => needs.length > 0);
        // The tracker lists needs in the order of the lines, the check in playing order, so both
        // are sorted first.
        assert.deepEqual(
          oneToGo.map(({ cardNumber, needs }) => [cardNumber, needs.map(({ id }) => id).sort()]),
          expected,
          `${size} ${patternType} after ${played}`,
        );
      }
    }
  }
});

test('a card that only lacks a square without a song is one to go, and names none', () => {
  const [a, b, c] = songsNamed(3) as [CardCell, CardCell, CardCell];
  const hole = null as unknown as CardCell;
  // The empty last row is shorter than the grid, and its squares count as unmarked ones without a
  // song.
  const near = createTracker([{ cardNumber: 4, grid: [[a, b, hole], [c, c, c], []] }]);
  const pattern = { patternType: 'horizontal', customMask: null };
  assert.deepEqual(near(pattern, [a.id, b.id]), { bingo: [], oneToGo: [{ cardNumber: 4, needs: [] }] });
  assert.deepEqual(
    near(pattern, [a.id, b.id, c.id]).bingo,
    [{ cardNumber: 4 }],
    'a song that stands there three times',
  );
  assert.deepEqual(near(pattern, [b.id]), { bingo: [], oneToGo: [] }, 'a round begun anew');
});
