/*
 * Checks how songs are cut into column runs and how cards are drawn from them. Numbers stand in
 * for songs, so order and membership can be compared directly.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { columnRuns, dealCard } from './deal.ts';

const songs = (count: number) => Array.from({ length: count }, (_, i) => i);

test('neighbouring songs share a column, as evenly as they go', () => {
  const lengths = (count: number, size: number, free: boolean) =>
    columnRuns(songs(count), size, free).map((run) => run.length);
  assert.deepEqual(lengths(27, 5, false), [6, 6, 5, 5, 5]);
  // One song more than the 24 needed, so the middle run is not shortened.
  assert.deepEqual(lengths(25, 5, true), [5, 5, 5, 5, 5]);
  assert.deepEqual(lengths(24, 5, true), [5, 5, 4, 5, 5]);
  // In a grid of 4 the middle is column 2, counted from 0, hence the 3 there.
  assert.deepEqual(lengths(15, 4, true), [4, 4, 3, 4]);
  assert.deepEqual(columnRuns(songs(27), 5, false).flat(), songs(27));
});

test('every card draws each column afresh from its own run, around the free square', () => {
  const runs = columnRuns(songs(24), 5, true);
  // Sorted copies, since dealing reorders the runs themselves.
  const columns = runs.map((run) => [...run].sort((a, b) => a - b));
  const cards = Array.from({ length: 50 }, () => dealCard(runs, -1));
  for (const rows of cards) {
    assert.equal(rows[2]?.[2], -1);
    columns.forEach((column, i) => {
      const drawn = rows.map((row) => row[i] ?? -2).sort((a, b) => a - b);
      // Songs count from 0, so the free square's -1 sorts first.
      assert.deepEqual(drawn, i === 2 ? [-1, ...column] : column);
    });
  }
  assert.ok(new Set(cards.map((rows) => JSON.stringify(rows))).size > 45);
});

test('a long run gives every song its turn', () => {
  const runs = columnRuns(songs(40), 4, false);
  const seen = new Set(Array.from({ length: 200 }, () => dealCard(runs)).flat(2));
  assert.equal(seen.size, 40);
});
