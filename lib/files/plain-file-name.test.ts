/*
 * Runs one test for each pair; 59 emoji and a space fill the 60 characters, and the space left at
 * the end is trimmed.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { plainFileName } from './plain-file-name.ts';

const names = [
  ['AC/DC: Live?', 'AC DC Live'],
  ['../../etc/passwd', 'etc passwd'],
  [' .. ', ''],
  ['夜'.repeat(100), '夜'.repeat(60)],
  [`${'🎉'.repeat(59)} 80s`, '🎉'.repeat(59)],
] as const;
for (const [name, fileName] of names) {
  test(`"${name.slice(0, 20)}" becomes one file name`, () => assert.equal(plainFileName(name), fileName));
}
