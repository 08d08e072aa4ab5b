/*
 * Loads a page whose script has a source map and collects what reaches console.error. The log must
 * name the source file instead of the built one and drop an error equal to the last.
 */
import assert from 'node:assert/strict';
import { writeFileSync } from 'node:fs';
import { join, relative } from 'node:path';
import { test } from 'node:test';
import { testFolder } from '../../../test/support/user-data.ts';
import { openTestWindow } from '../../../test/support/windows.ts';
import { applicationFolder, fileUrl } from '../index.ts';

const put = (name: string, text: string) => {
  writeFileSync(join(testFolder, name), text);
  return join(testFolder, name);
};

test('an error in a page is logged by file and line of the source, and once however often it comes', async (context) => {
  // The interval keeps throwing until the rejection at 100 ms, so several equal errors have to
  // collapse into the first entry.
  const script = `setInterval(() => { throw new Error('No songs') }); setTimeout(() => Promise.reject('gone'), 100);`;
  put('built.js', script);
  // Everything in the only line of the built file stems from line 42 of its source.
  put('built.js.map', JSON.stringify({ version: 3, sources: ['a song.tsx'], names: [], mappings: 'AAyCA' }));
  const page = put('page.html', '<script src="built.js"></script>');

  const { promise: rejected, resolve } = Promise.withResolvers<void>();
  const told: string[] = [];
  context.mock.method(console, 'error', (_what: string, text: string) => {
    told.push(text);
    if (text.startsWith('gone')) resolve();
  });
  const window = await openTestWindow({ url: fileUrl(page), bridge: 'none' });
  await rejected;
  await window.close();
  const source = `${relative(applicationFolder, join(testFolder, 'a song.tsx'))}:42`;
  // Only the first two count: the interval may throw again after the rejection, and that differs
  // from the last text logged.
  assert.deepEqual(told.slice(0, 2), [`Error: No songs\n    at ${source}`, `gone\n    at ${source}`]);
});
