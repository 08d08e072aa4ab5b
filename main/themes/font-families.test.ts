/*
 * Plants families in the JSON file that loadFontFamilies keeps, then sees whether the next call
 * returns them or scans again. The steps build on one another, since keep needs the file that an
 * earlier scan wrote.
 */
import assert from 'node:assert/strict';
import { cpSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { test } from 'node:test';
import { FONTS_DIR } from '../../lib/cards/fonts/font-files.ts';
import { testFolder } from '../../test/support/user-data.ts';
import { loadFontFamilies } from './font-families.ts';

test('installed fonts are read again only once a font folder has changed', async () => {
  const fonts = join(testFolder, 'fonts');
  cpSync(FONTS_DIR, fonts, { recursive: true });
  const cache = join(testFolder, 'font-families.json');
  assert.deepEqual(await loadFontFamilies([fonts]), ['Arimo']);

  const keep = (families: unknown[]) =>
    writeFileSync(cache, JSON.stringify({ ...JSON.parse(readFileSync(cache, 'utf8')), families }));
  keep(['Kept']);
  assert.deepEqual(await loadFontFamilies([fonts]), ['Kept']);
  // The stamp still fits, but a number is no family name, so the list is refused.
  keep([7]);
  assert.deepEqual(await loadFontFamilies([fonts]), ['Arimo']);
  keep(['Kept']);
  // An empty folder is enough to change the signature.
  mkdirSync(join(fonts, 'new'));
  assert.deepEqual(await loadFontFamilies([fonts]), ['Arimo']);
});
