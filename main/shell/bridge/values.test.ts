/*
 * Sends values through `packValue`, JSON text and `unpackValue` without a browser, and checks that
 * they return equal and that lists of like records stay compact.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { packValue, unpackValue } from './values.ts';

const sent = (value: unknown) =>
  unpackValue(JSON.parse(JSON.stringify(packValue(value, (bytes) => bytes.toBase64()))), (from) =>
    Uint8Array.fromBase64(String(from)),
  );

test('values cross between a page and the core as they are', () => {
  // `[moment, moment]` packs into two marks with the same keys, `$` and `of`, so they travel as a
  // table and turn into dates only when its rows are unpacked.
  const moment = new Date('2025-03-09T20:00:00Z');
  const values: unknown[] = [
    { title: 'Africa', artist: null, length: Number.NaN, gone: undefined },
    { $: 'a record with the key that marks others' },
    [
      { id: 'a', length: 1 },
      { id: 'b', length: undefined },
    ],
    [{ id: 'a', length: 1 }, { length: 2, id: 'b' }, { id: 'c' }],
    [moment, moment],
    [
      { $: 'x', of: 1 },
      { $: 'y', of: 2 },
    ],
    [new Uint8Array([1, 2]), new Uint8Array()],
    [
      [1, 2],
      [3, 4],
    ],
    [{}, {}],
    [null, { id: 'a' }],
  ];
  for (const value of values) assert.deepEqual(sent(value), value);
  assert.deepEqual(sent(values), values);
});

test('a long list names its fields once', () => {
  const songs = Array.from({ length: 100 }, (_, index) => ({ id: index, filename: `${index}.mp4` }));
  // Two parts after the split mean one occurrence, in the table's `keys`.
  assert.equal(JSON.stringify(packValue(songs, String)).split('filename').length, 2);
});
