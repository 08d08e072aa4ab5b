/*
 * Pins the wording and the variant of the messages shown after an import. Each case starts from
 * the empty counts or outcome of the import module and sets only the fields it is about, so a
 * failing case points to one rule.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { newFolderOutcome, newImportCounts } from '../../../../lib/common/library/import.ts';
import { folderSummary, mediaSummary } from './import-summary.ts';

test('an import that left files behind says so as a failure; known songs alone are none', () => {
  // Duplicates, songs without an artist and replaced demos are all reported, yet the variant stays
  // default.
  const clean = { added: 12, duplicates: 3, needsArtist: 2, replacedDemo: ['Africa.mp4'] };
  assert.deepEqual(mediaSummary({ ...newImportCounts(), ...clean }), {
    title: 'Added 12 file(s)',
    description:
      '3 already in library · 2 file(s) need an artist · Now playing your file instead of the Demo Night recording: Africa.mp4',
    variant: 'default',
  });
  // Each reason is tried alone against zero counts, so every one must be enough to make the
  // message destructive.
  const left = { unreadable: 1, errored: 1, stopped: 1, unreachable: 1, outside: 1, differentFiles: ['a.mp4'] };
  for (const [reason, value] of Object.entries(left)) {
    assert.equal(mediaSummary({ ...newImportCounts(), [reason]: value }).variant, 'destructive', reason);
  }
});

test('a file with the name of a song is told with its folder, three of them at most', () => {
  const notice = (differentFiles: string[]) => mediaSummary({ ...newImportCounts(), differentFiles }).description;
  assert.equal(
    notice(['Rock/80s/Africa.mp4']),
    "Africa.mp4 (Rock/80s) has the same name as a song already in your library, so playlists use the library's copy. Rename one file if they are different songs.",
  );
  // Five files: three are named and the other two counted. Only b.mp4 has a folder to show in
  // brackets.
  assert.match(
    notice(['a.mp4', 'X/b.mp4', 'c.mp4', 'd.mp4', 'e.mp4']),
    /^a\.mp4, b\.mp4 \(X\), c\.mp4 and 2 more have /,
  );
});

test('added folders name up to three playlists, then count them', () => {
  const made = (...names: string[]) => ({
    ...newFolderOutcome(),
    playlists: names.map((name) => ({ id: name, name, songs: 1 })),
  });
  // Covers the singular, the limit of three names and the first count beyond it.
  const cases: [string[], string][] = [
    [['A'], 'Playlist created: A'],
    [['A', 'B', 'C'], 'Playlists created: A, B, C'],
    [['A', 'B', 'C', 'D'], '4 playlists created'],
  ];
  for (const [names, text] of cases) assert.equal(folderSummary(made(...names), 4).description, text);

  // One playlist made and five files added still count as a failure, because the playlist for B
  // was not created.
  const partly = { ...made('A'), added: 5, empty: ['Covers'], playlistsFailed: ['B'] };
  assert.deepEqual(folderSummary(partly, 1), {
    title: 'Added 5 file(s) from 1 folder',
    description: 'Playlist created: A · No songs found in: Covers · Playlist not created for: B',
    variant: 'destructive',
  });
});
