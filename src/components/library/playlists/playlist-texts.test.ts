/*
 * Pins the exact wording of the deletion warning and the import notes, across singular, plural and
 * absent counts.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { deletionWarning, importNotes } from './playlist-texts.ts';

test('a deletion names the cards, games and players it takes along', () => {
  // A count of 0 leaves its part out, and a count of 1 drops the number: 1 card and 2 games give
  // "its card and the 2 games played on it".
  const cases: [cards: number, games: number, players: number, lost: string][] = [
    [0, 3, 12, "the 3 games played on it, and those games leave 12 players' Player Pass pages"],
    [0, 1, 0, 'the game played on it'],
    [100, 0, 0, 'its 100 cards'],
    [1, 2, 0, 'its card and the 2 games played on it'],
  ];
  for (const [cards, games, players, lost] of cases) {
    assert.equal(
      deletionWarning('Friday Hits', { cards, games, players }),
      `Deleting “Friday Hits” also deletes ${lost}. This cannot be undone.`,
    );
  }
});

test('an import notes only what is still missing', () => {
  assert.equal(importNotes({ missingVideos: 0, unmappedCells: 0 }), '');
  assert.equal(importNotes({ missingVideos: 2, unmappedCells: 0 }), '2 video file(s) still to copy into your library');
  // Matches only the joint between the two notes, which holds their order and the separator.
  assert.match(importNotes({ missingVideos: 2, unmappedCells: 1 }), /library · 1 card cell\(s\) had/);
});
