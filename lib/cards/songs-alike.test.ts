/*
 * Checks that songs are grouped by the text their squares would show, so the same list gives
 * different groups under each display option.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { songsAlike } from './songs-alike.ts';

const song = (artist: string | null, title: string) => ({ artist, title });

test('songs whose squares say the same are named by what the squares show', () => {
  const songs = [
    song('Beyoncé', 'Halo'),
    song('Beyonce\u0301', 'HALO '),
    song('Depeche Mode', 'Halo'),
    song('Depeche Mode', 'Enjoy the Silence'),
    song(null, 'Silence'),
    song('', 'Noise'),
  ];
  const alike = (displayOption: string) => songsAlike(songs, displayOption).map(({ text, count }) => [text, count]);
  // Accent encoding, case and the trailing space do not separate the first two songs; the first
  // one's wording is shown.
  assert.deepEqual(alike('Artist - Title'), [['Beyoncé – Halo', 2]]);
  assert.deepEqual(alike('Title Only'), [['Halo', 3]]);
  assert.deepEqual(alike('Artist Only'), [
    ['Beyoncé', 2],
    ['Depeche Mode', 2],
  ]);
});
