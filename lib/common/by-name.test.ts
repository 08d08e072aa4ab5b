/*
 * Sorts five names with `byName`; Émile and émile compare equal, so the stable sort keeps their
 * input order.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { byName } from './by-name.ts';

test('names are listed without regard to case and accents', () => {
  const rows = ['Émile', 'beta', 'émile', 'Alpha', 'Fox'].map((name) => ({ name }));
  assert.deepEqual(
    rows.toSorted(byName).map(({ name }) => name),
    ['Alpha', 'beta', 'Émile', 'émile', 'Fox'],
  );
});
