/*
 * Pins `fontDrift` against the seed row, changing a column or two at a time.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { FONTS, fontDrift, SEED_ROW } from './card-settings-defaults.ts';

test('only font columns that differ from the system values are named', () => {
  const drift = (change: Record<string, unknown>) => fontDrift({ ...SEED_ROW, ...change });
  assert.deepEqual(drift({}), {});
  // Sizes are compared as numbers, so '11' equals 11; `display_option` is no font column.
  assert.deepEqual(drift({ title_font_size: '11', display_option: 'Title Only' }), {});
  assert.deepEqual(drift({ title_font_size: 14, artist_font: null }), { artist_font: null, title_font_size: 14 });
  // Absent columns differ too.
  assert.deepEqual(Object.keys(fontDrift({})), Object.keys(FONTS));
});
