/*
 * Checks the sign that compareVersions returns for a table of pairs; `1-beta` does not read as a
 * number and counts as 0, so 8.6.1-beta equals 8.6.0.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { compareVersions } from './versions.ts';

test('versions compare number by number', () => {
  const cases: [first: string | null, second: string | null, answer: -1 | 0 | 1][] = [
    ['8.10.0', '8.9.2', 1],
    ['8.9.2', '8.10.0', -1],
    ['8.6', '8.6.0', 0],
    ['8.6.1-beta', '8.6.0', 0],
    [null, '0.0.0', 0],
    ['9', '8.99.99', 1],
  ];
  for (const [first, second, answer] of cases)
    assert.equal(compareVersions(first, second), answer, `${first} ${second}`);
});
