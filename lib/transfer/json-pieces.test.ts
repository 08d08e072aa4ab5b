/*
 * Holds the piecewise JSON writer to the exact text of JSON.stringify with an indent of two.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { jsonPieces, LazyList } from './json-pieces.ts';

test('the pieces make the text that the whole record would', () => {
  // The line break in the title is escaped in JSON text, so indenting nested lines must leave it
  // alone.
  const rows = Array.from({ length: 3000 }, (_, id) => ({ id, title: 'Line\nbreak "quoted"', nested: [{ a: 1 }, []] }));
  const record = { metadata: { files: ['a.mp4'], empty: [] }, rows, none: [], settings: {}, nothing: null };
  const lazy = { ...record, rows: new LazyList(() => rows), none: new LazyList(() => []) };
  const pieces = [...jsonPieces(lazy)];
  assert.equal(pieces.join(''), JSON.stringify(record, null, 2));
  assert.ok(pieces.length > 1, 'a large record comes in several pieces');
  assert.equal([...jsonPieces({})].join(''), '{}');
});
