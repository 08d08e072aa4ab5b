/*
 * Checks when a small copy of the card logo is asked for, kept and handed to the relay, using real
 * files in the test folder. The key from `wanted` ties a copy to one state of its file, and
 * `store` files the copy under that key for `forRelay` to find.
 */
import assert from 'node:assert/strict';
import { utimesSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { beforeEach, test } from 'node:test';
import { openTestDatabase } from '../../test/support/database.ts';
import { testFolder } from '../../test/support/user-data.ts';
import { forRelay, store, wanted } from './phone-logo.ts';

/**
 * Only the two marks of a WebP header, at bytes 0 and 8; the rest stays zero.
 */
const webp = (size: number) => {
  const bytes = Buffer.alloc(size);
  bytes.write('RIFF');
  bytes.write('WEBP', 8);
  return bytes;
};
const file = (name: string, size = 100) => {
  writeFileSync(join(testFolder, name), Buffer.alloc(size));
  return join(testFolder, name);
};
const key = (path: string) => wanted(path)?.key ?? '';

beforeEach(openTestDatabase);

test('a small copy stands for exactly the file that it was made of', () => {
  const logo = file('a|logo.PNG');
  assert.equal(store(key(logo), webp(99)), true);
  assert.deepEqual([wanted(logo), forRelay(logo)?.data.byteLength], [null, 99]);
  // A new modification time alone makes the copy stale: it is withheld, and the file's 100 bytes
  // are wanted again.
  utimesSync(logo, 1, 1);
  assert.equal(forRelay(logo), null);
  assert.equal(wanted(logo)?.bytes.length, 100);

  // A copy of 100 bytes saves nothing on a file of 100, and null brings none. Either settles the
  // matter: no copy is wanted or sent until the file changes, which the end of each round brings
  // about.
  for (const noGain of [webp(100), null]) {
    store(key(logo), noGain);
    assert.deepEqual([wanted(logo), forRelay(logo)], [null, null]);
    utimesSync(logo, 2, 2);
  }
  for (const none of [file('logo.gif'), file('empty.png', 0), join(testFolder, 'gone.png'), null]) {
    assert.deepEqual([wanted(none), forRelay(none)], [null, null]);
  }
});

test('nothing but a small WebP is kept', () => {
  const logo = file('logo.jpg', 1_000_000);
  store(key(logo), webp(50));
  // The first entry is one byte over 512 KiB. The others lack the WebP marks, are no byte array,
  // or have a key that is too long, empty or not a string.
  const refused: [key: unknown, bytes: unknown][] = [
    ['x|9|1', webp(524_289)],
    ['x|9|1', Buffer.alloc(100)],
    ['x|9|1', Buffer.alloc(0)],
    ['x|9|1', { byteLength: 100 }],
    ['x'.repeat(2049), webp(50)],
    ['', webp(50)],
    [7, webp(50)],
  ];
  for (const [wrongKey, bytes] of refused) assert.equal(store(wrongKey, bytes), false);
  assert.equal(forRelay(logo)?.data.byteLength, 50);
});
