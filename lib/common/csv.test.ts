/*
 * Pins the exact text of an export and the guard on names that a spreadsheet would take for
 * formulas.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { csvText, nameCell } from './csv.ts';

// The second record lacks two columns and still gets empty quoted cells; `other` is no column, so
// it is dropped.
test('a table is written with every value in quotes and nothing after the last line', () => {
  const records = [{ name: 'The "Best" of, 80s', count: 3, venue: null, other: 'left out' }, { name: 'two\nlines' }];
  assert.equal(
    csvText(['name', 'count', 'venue'], records),
    'name,count,venue\n"The ""Best"" of, 80s","3",""\n"two\nlines","",""',
  );
});

test('a name that a spreadsheet would run stays text', () => {
  const names = ['=1+1', '+61 400', '-x', '@SUM(A1)', 'Zoë', "O'Neil = 2"];
  assert.deepEqual(names.map(nameCell), ["'=1+1", "'+61 400", "'-x", "'@SUM(A1)", 'Zoë', "O'Neil = 2"]);
});
