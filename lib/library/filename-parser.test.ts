/*
 * Checks how a file's name is split into artist and title, and what is dropped from the title. The
 * first table holds titles only, each put into the same kind of filename; the second holds whole
 * filenames, for the rules on paths, extensions, dashes and underscores.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { parseMediaFilename } from './filename-parser.ts';

/**
 * Some pairs differ by one detail. "Someone's Version" stays because a possessive is looked for
 * before the mix words, while "Mixed Feelings" goes because "mix" counts even inside a word. "Song
 * 69" keeps its lone number, but "Song (Clean) 1" loses it, as a tag stands beside it.
 */
const titles: Record<string, [name: string, title: string][]> = {
  'tags in brackets go': [
    ['Song (Official Video) [HD]', 'Song'],
    ['Song (Clean) (Live)', 'Song'],
    ['Song {Intro} [Dirty]', 'Song'],
    ['Song (2011)', 'Song'],
    ['Song (1)', 'Song'],
    ["Song (80's)", 'Song'],
    ['Song (128 BPM)', 'Song'],
    ['Song (1080P)', 'Song'],
    ['Song (Clean - Single)', 'Song'],
    ['Song (HD, Explicit)', 'Song'],
    ['Song (Album Version)', 'Song'],
    ['Song (Super Clean 2011)', 'Song'],
    ['Song (Mixed Feelings)', 'Song'],
  ],
  "the song's own brackets stay, wherever they stand": [
    ['Song (Quiet Street) (Clean)', 'Song (Quiet Street)'],
    ['Song (Clean) (Quiet Street)', 'Song (Quiet Street)'],
    ['Song (Super)', 'Song (Super)'],
    ['Song (2160P)', 'Song (2160P)'],
    ['Song (Hip-Hop)', 'Song (Hip-Hop)'],
    ["Song (Someone's Version)", "Song (Someone's Version)"],
    ['Song (Live On Quiet Street)', 'Song (Live On Quiet Street)'],
    ['Song (Official Video HD)', 'Song (Official Video HD)'],
  ],
  'tempo values at the very end go, numbers of the song stay': [
    ['Song (Clean) 1', 'Song'],
    ['Song 128 124', 'Song'],
    ['Song 7 128 124', 'Song 7'],
    ['Song 69', 'Song 69'],
    ['Song 69 (Clean)', 'Song 69'],
  ],
  'no title is emptied, and a tag word without brackets stays': [
    ['(Clean)', '(Clean)'],
    ['Clean', 'Clean'],
    ['1999 2000', '1999 2000'],
  ],
  'sizes, a final dot and spare white space go': [
    ['Song (12.3 MB)', 'Song'],
    ['Song.', 'Song'],
    ['Two\u00a0  Words _', 'Two Words'],
    ['Song - Extended Mix', 'Song - Extended Mix'],
  ],
};

for (const [rule, names] of Object.entries(titles)) {
  test(rule, () => {
    for (const [name, title] of names) {
      // The extension is cut before the size is looked for, so "(12.3 MB)" is at the end by then.
      assert.deepEqual(parseMediaFilename(`Band - ${name}.mp4`), { artist: 'Band', title, confident: true });
    }
  });
}

test('the first spaced dash, of any kind, tells the artist from the title', () => {
  // The underscore form is tried before the dash, so "Band_Song - Part Two_17_200000_FALSE" splits
  // at its first underscore and the dash stays in the title. Only one extension is cut, and an
  // artist made of signs alone, such as "_", becomes null.
  const cases: [filename: unknown, artist: string | null, title: string | null][] = [
    ['Band – Song.mp4', 'Band', 'Song'],
    ['Band − Song.flac', 'Band', 'Song'],
    ['x/y\\Band - Song.mp4.MP4', 'Band', 'Song.mp4'],
    ['Band-Name Song.mp4', null, 'Band-Name Song'],
    ['_ - Song.mp4', null, 'Song'],
    ['Band_Song Name _123_215000_true.mp4', 'Band', 'Song Name'],
    ['Band_Song - Part Two_17_200000_FALSE.mp4', 'Band', 'Song - Part Two'],
    ['Band - X_Song _1_2_true.mp4', 'Band - X', 'Song'],
    ['.mp4', null, null],
    ['  ', null, null],
    [undefined, null, null],
  ];
  for (const [filename, artist, title] of cases) {
    // `confident` has to be true exactly when an artist was found.
    assert.deepEqual(parseMediaFilename(filename), { artist, title, confident: artist !== null }, String(filename));
  }
});
