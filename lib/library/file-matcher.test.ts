/*
 * Checks the three tiers that a missing song's name can get against a list of candidates: relinked
 * at once, asked about, or no match. Unrelated names stand in the lists too, so a test also fails
 * when the wrong candidate wins.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { filenameMatcher } from './file-matcher.ts';

const others = ['Other - Thing.mp4', 'Band - Quiet Street.mp4', 'Band - Sang.mp3', 'ไทย - เพลง.mp4'];

test('a file copied or downloaded again is found without asking', () => {
  const renames = ['Song [1]', 'Song (2)', 'Song - Copy', 'Song copy 2', 'Song 128', 'Song 128 124', 'Song 128 (1)'];
  const matchFilename = filenameMatcher();
  for (const rename of renames) {
    const found = matchFilename('Band - Song.mp4', [...others, `Band - ${rename}.mp4`]);
    assert.deepEqual([found.filename, found.tier], [`Band - ${rename}.mp4`, 'auto']);
    assert.ok(found.score < 1);
  }
  // The mark of a copy may be on the missing name instead: both sides are compared without theirs.
  assert.equal(matchFilename('Band - Song (1).mp4', ['band - song.mp4']).tier, 'auto');
});

test('a name that may be the same song is asked about, the closest one', () => {
  // For "Bnad" the titles are equal (1) and the artists half alike (0.5), which gives (2 × 1 +
  // 0.5) / 3 = 0.83, above the 0.78 needed.
  const cases: [missing: string, candidate: string][] = [
    ['Band - Long Song.mp4', 'Bnad - Long Song.mp4'],
    ['Band - Long Song (Clean).mp4', 'Band - Long Song (Official Video) [HD].mp4'],
    ['Band - Long Song.mp4', 'Band – Long Song.mkv'],
    ['Band - Long Song 128.mp4', 'Band - Long Song.mp4'],
    ['Beyoncé - Halo.mp4', 'Beyonce - Halo (1).mp4'],
    ['Long Song.mp4', 'Band - Long Song.mp4'],
  ];
  const matchFilename = filenameMatcher();
  for (const [missing, candidate] of cases) {
    const found = matchFilename(missing, [...others, 'Band - Lung Things.mp4', candidate]);
    assert.deepEqual([found.filename, found.tier], [candidate, 'confirm'], missing);
  }
});

test('another song is never offered', () => {
  const matchFilename = filenameMatcher();
  // "Love You" is 3 edits in 8 letters from "Love Me", so 0.625; with the same artist that makes
  // 0.75, just too little. "Part 2" fails on its number, and "Choir" on its artist.
  const different = ['Band - Love You.mp4', 'Band - Part 2.mp4', 'Choir - Part 1.mp4', 'Other - Love Me Tender.mp4'];
  for (const missing of ['Band - Love Me.mp4', 'Band - Part 1.mp4', 'ไทย - รัก.mp4']) {
    assert.deepEqual(matchFilename(missing, [...others, ...different]), {
      filename: null,
      score: 0,
      reason: null,
      tier: 'none',
    });
  }
  assert.equal(matchFilename('Song.mp4', []).tier, 'none');
});
