import assert from 'node:assert/strict';
import { test } from 'node:test';
import { deletionWarning, importNotes } from './playlist-texts.ts';

test('a deletion names the games and players it takes along', () => {
  assert.equal(
    deletionWarning('Friday Hits', 3, 12),
    "Deleting “Friday Hits” also deletes the 3 games played on it, and those games leave 12 players' Player Pass pages. This cannot be undone.",
  );
  assert.equal(
    deletionWarning('Friday Hits', 1, 0),
    'Deleting “Friday Hits” also deletes the game played on it. This cannot be undone.',
  );
});

test('an import notes only what is still missing', () => {
  assert.equal(importNotes({ missingVideos: 0, unmappedCells: 0 }), '');
  assert.equal(importNotes({ missingVideos: 2, unmappedCells: 0 }), '2 video file(s) still to copy into your library');
  assert.match(importNotes({ missingVideos: 2, unmappedCells: 1 }), /library · 1 card cell\(s\) had/);
});
