/*
 * Asks the system handlers as a page would and checks their answers, with a script standing in for
 * the system's opener. The user-data support is imported first so that it runs ahead of the
 * modules below.
 */
import '../../test/support/user-data.ts';

import assert from 'node:assert/strict';
import { chmodSync, existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { delimiter, join } from 'node:path';
import { test } from 'node:test';
import { openPage } from '../../test/support/page.ts';
import { testFolder } from '../../test/support/user-data.ts';
import { registerSystem } from './index.ts';

registerSystem();
const page = openPage();

test('only web addresses leave the application', { skip: process.platform !== 'linux' }, async (context) => {
  const opened = join(testFolder, 'opened');
  const programs = join(testFolder, 'programs');
  mkdirSync(programs);
  // The script writes under another name and then renames, so the file never exists half written
  // for the loop that waits for it.
  writeFileSync(
    join(programs, 'xdg-open'),
    `#!/bin/sh\nprintf '%s\\n' "$1" > '${opened}.part'\nmv '${opened}.part' '${opened}'\n`,
  );
  chmodSync(join(programs, 'xdg-open'), 0o755);
  // Put in front, so that this `xdg-open` is found before an installed one.
  process.env.PATH = programs + delimiter + process.env.PATH;
  const warn = context.mock.method(console, 'warn', () => {});
  const error = context.mock.method(console, 'error', () => {});

  for (const address of [
    'file:///etc/passwd',
    'javascript:alert(1)',
    'mailto:a@b.example',
    'not an address',
    '--help',
  ]) {
    await page.ask('open-external', address);
  }
  // The first three parse as addresses with another protocol and are warned of; the last two do
  // not parse and are logged as errors.
  assert.equal(warn.mock.callCount(), 3);
  assert.equal(error.mock.callCount(), 2);

  await page.ask('open-external', 'HTTPS://tavelo.example/a b');
  // The opener is a process of its own and may finish after the page has its answer.
  while (!existsSync(opened)) await new Promise(setImmediate);
  assert.equal(readFileSync(opened, 'utf8'), 'https://tavelo.example/a%20b\n');
});

test('pages learn about the application, its files and the system', async () => {
  assert.match((await page.ask('get-app-info')).version, /^\d+\.\d+\.\d+$/);
  assert.match(await page.ask('get-system-locale'), /^[a-z]{2,3}(-|$)/);
  assert.equal(await page.ask('check-file-exists', testFolder), true);
  assert.equal(await page.ask('check-file-exists', join(testFolder, 'missing.mp3')), false);
  // Percent sign, space and hash are escaped as %25, %20 and %23; a bare hash would cut the path
  // short.
  assert.equal(await page.ask('get-file-url', '/songs/50% #1.mp3'), 'file:///songs/50%25%20%231.mp3');
});
