/*
 * Checks which squares `winningCells` reports for built-in and host-drawn patterns, and the
 * verdicts that `judgeCards` builds for several cards. Songs are named after their row and column,
 * so the list of songs played and the list of winning squares can be compared by eye. An empty
 * string stands for no win.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { type CardGrid, FREE_CELL_ID } from '../cards/grid.ts';
import { candidateSets, checkWinner, judgeCards, type PatternMask, winningCells } from './patterns.ts';

/** A card whose squares are the songs "00", "01" and so on, by row and column. */
const card = (size: number, freeSquare = false): CardGrid =>
  Array.from({ length: size }, (_, row) =>
    Array.from({ length: size }, (_, column) => {
      // Row 2, column 2 is the centre of a five-by-five card only, so `freeSquare` is meant for
      // size 5.
      const free = freeSquare && row === 2 && column === 2;
      return { id: free ? FREE_CELL_ID : `${row}${column}`, title: '', artist: null };
    }),
  );

/** "X" for a square of the pattern. */
const mask = (...rows: string[]): PatternMask => rows.map((row) => [...row].map((square) => square === 'X'));

const songs = (text: string) => text.split(' ');
/**
 * Keeps the order in which the squares are returned, so the cases also pin which shape is found
 * first and how its squares are listed.
 */
const won = (...check: Parameters<typeof winningCells>) =>
  winningCells(...check)
    .map(([row, column]) => `${row}${column}`)
    .join(' ');

test('a card wins on the first complete shape of the pattern', () => {
  const four = card(4);
  const five = card(5);
  const free = card(5, true);
  // When both diagonals are complete, the one from the top left is reported although the other was
  // played first. A cross on a five-by-five card lists the centre twice, once for each diagonal.
  // `toString` is a name every plain object inherits, and it must not pass for a pattern.
  const cases: [grid: CardGrid, patternType: string, played: string, squares: string][] = [
    [four, 'horizontal', '13 12 11 10 10 unknown', '10 11 12 13'],
    [four, 'horizontal', '10 11 12 20', ''],
    [free, 'horizontal', '20 21 23 24', '20 21 22 23 24'],
    [four, 'vertical', '01 11 21 31', '01 11 21 31'],
    [four, 'diagonal', '03 12 21 30 00 11 22 33', '00 11 22 33'],
    [four, 'diagonal', '03 12 21 30', '03 12 21 30'],
    [four, 'cross', '03 12 21 30 00 11 22 33', '00 11 22 33 03 12 21 30'],
    [four, 'cross', '01 11 21 31 10 12 13', ''],
    [five, 'cross', '00 11 33 44 04 13 31 40', ''],
    [free, 'cross', '00 11 33 44 04 13 31 40', '00 11 22 33 44 04 13 22 31 40'],
    [four, 'corners', '00 03 30 33', '00 03 30 33'],
    [card(3), 'full', '00 01 02 10 11 12 20 21 22', '00 01 02 10 11 12 20 21 22'],
    [card(3), 'full', '00 01 02 10 11 12 20 21', ''],
    [five, 'd-horizontal', '00 01 02 03 04 40 41 42 43 44', '00 01 02 03 04 40 41 42 43 44'],
    [card(3), 'd-horizontal', '00 01 02 10 11 12 20 21 22', '00 01 02 10 11 12'],
    [card(3), 'd-vertical', '01 11 21 02 12 22', '01 11 21 02 12 22'],
    [four, 'toString', '00 01 02 03', ''],
    [four, '', '00 01 02 03', ''],
  ];
  for (const [grid, patternType, played, squares] of cases) {
    assert.equal(won(grid, songs(played), patternType), squares, `${patternType}: ${played}`);
  }
  assert.equal(checkWinner(four, null, 'horizontal'), false);
  // A double line is any two of the columns, not just neighbours: 3, 6 and 10 pairs for sizes 3, 4
  // and 5.
  assert.deepEqual(
    [3, 4, 5].map((size) => candidateSets('d-vertical', size)?.length),
    [3, 6, 10],
  );
});

test("a pattern of the host's own wins only on the grid it was drawn for", () => {
  const corner = mask('XX..', 'X...', '....', '....');
  assert.equal(won(card(4), songs('00 01 10'), 'custom', corner), '00 01 10');
  assert.equal(won(card(4), songs('00 01'), 'custom', corner), '');
  // All three songs are on this card too, but a four-by-four mask does not fit a five-by-five
  // grid.
  assert.equal(won(card(5), songs('00 01 10'), 'custom', corner), '');
  assert.equal(won(card(4), songs('00 01 10'), 'custom', null), '');
  assert.equal(won(card(3), songs('00'), 'custom', mask('...', '...', '...')), '', 'nothing to mark is no win');
  assert.equal(won(card(3), songs('00 03'), 'custom', mask('X..X', '...', '...')), '', 'a square beyond the card');
  // The free centre counts as marked before any song has been played.
  assert.equal(won(card(5, true), [], 'custom', mask('.....', '.....', '..X..', '.....', '.....')), '22');
});

test('a card with a hole is never complete there, and every card of a player is judged', () => {
  const torn = card(3);
  // Empties the top right square in place. Both cards get the same three songs, so the hole alone
  // makes card 7 lose.
  Object.assign(torn[0] ?? [], { 2: null });
  const played = songs('00 01 02');
  const cards = [
    { cardNumber: 7, grid: torn },
    { cardNumber: 3, grid: card(3) },
  ];
  // The verdicts keep the order of the cards given, not that of their numbers.
  assert.deepEqual(judgeCards(cards, played, 'horizontal'), [
    { cardNumber: 7, isWin: false },
    { cardNumber: 3, isWin: true },
  ]);
});
