/*
 * Runs `withFile` over Windows and slash paths and checks the name it leaves in the entry.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { withFile } from './media-entry.ts';

test('a chosen file names an entry that has no name', () => {
  const cases = [
    ['', 'C:\\Sounds\\Air Horn.mp3', 'Air Horn'],
    ['', '/Users/host/Sounds/Air Horn.mp3', 'Air Horn'],
    ['', '/promos/intro.final.mp4', 'intro.final'],
    ['', '/a.b/siren', 'siren'],
    ['Fanfare', '/sounds/tada.wav', 'Fanfare'],
  ] as const;
  for (const [name, file, expected] of cases) {
    // Comparing the whole entry also proves that the old file was replaced.
    assert.deepEqual(withFile({ name, file: '/old.mp3' }, file), { name: expected, file });
  }
});
