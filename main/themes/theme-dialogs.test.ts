/*
 * Drives the theme dialogs through their registered channels, with a shell script named zenity in
 * place of the real file chooser. Each choose call rewrites that script, and so settles what the
 * following requests pick. The tests then look at the answers, the arguments the chooser received
 * and the exported file.
 */
import assert from 'node:assert/strict';
import { readFileSync, truncateSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { beforeEach, mock, test } from 'node:test';
import { openTestDatabase } from '../../test/support/database.ts';
import { openPage } from '../../test/support/page.ts';
import { jpegOf, pngOf, webpClaiming } from '../../test/support/theme-pictures.ts';
import { testFolder } from '../../test/support/user-data.ts';
import { duplicate } from './change-themes.ts';
import { registerThemes } from './index.ts';

registerThemes();
const page = openPage();
mock.method(console, 'error', () => {});
beforeEach(openTestDatabase);

const skip = process.platform !== 'linux';
// The test folder comes first, so the script is found before an installed zenity.
process.env.PATH = `${testFolder}:${process.env.PATH}`;
const chosen = join(testFolder, 'chosen');
/** The host picks this file in every chooser; what the chooser was started with lies beside it. */
const choose = (path: string) =>
  writeFileSync(join(testFolder, 'zenity'), `#!/bin/sh\necho "$@" > '${chosen}.arguments'\necho '${path}'\n`, {
    mode: 0o755,
  });

const MEBIBYTE = 1024 * 1024;

test('what the host picks is judged by its size and header before any page decodes it', { skip }, async () => {
  choose(chosen);
  const pixels = /^That picture has too many pixels to use/;
  // A null refusal means the file is accepted, and a number stands for a file of that size. 12,000
  // by 3,000 passes with 36 million pixels. 12,001 by 1 fails on its side alone, while 10,000 by
  // 10,000 has shorter sides and fails on its 100 million pixels. At 26 MiB a theme file passes
  // the size check and is refused for its content; one byte more is refused for its size.
  const cases = [
    ['themes-pick-print-image', pngOf(12_000, 3_000), null],
    ['themes-pick-print-image', pngOf(12_001, 1), pixels],
    ['themes-pick-print-image', jpegOf(10_000, 10_000), pixels],
    ['themes-pick-print-image', webpClaiming(10, 10), /^That file could not be used\. Choose a JPEG or PNG picture\.$/],
    ['themes-pick-print-image', 40 * MEBIBYTE + 1, /^That picture is too large\. Choose one under 40 MB\.$/],
    ['themes-pick-phone-picture', webpClaiming(100, 100), null],
    ['themes-pick-phone-picture', webpClaiming(16_000, 16_000), pixels],
    ['themes-pick-phone-picture', pngOf(12_001, 1), pixels],
    ['themes-pick-phone-picture', Buffer.from('<svg/>'), /^That file could not be used\./],
    ['themes-import', 26 * MEBIBYTE, /^This file is not a card theme\.$/],
    ['themes-import', 26 * MEBIBYTE + 1, /^This file is too large to be a card theme\.$/],
  ] as const;
  for (const [channel, content, refusal] of cases) {
    writeFileSync(chosen, typeof content === 'number' ? '' : content);
    // Stretches the empty file to the wanted size, so no buffer of 40 MiB has to be built.
    if (typeof content === 'number') truncateSync(chosen, content);
    const { success, message = '' } = (await page.ask(channel)) as { success: boolean; message?: string };
    assert.equal(success, refusal === null, `${channel}: ${message}`);
    if (refusal) assert.match(message, refusal);
  }
});

test('a theme is exported under a plain name, and the host hears why one could not be written', { skip }, async () => {
  // The name holds path separators and a colon, which must not reach the file name that the
  // chooser suggests.
  const { id } = duplicate(undefined, '../../a:b');
  choose(chosen);
  assert.deepEqual(await page.ask('themes-export', { id }), { success: true, problems: [] });
  assert.match(readFileSync(`${chosen}.arguments`, 'utf8'), /--filename=\S+\/a b\.tavelotheme/);
  // The extension was added to the chosen path, and inside the file the theme keeps its name
  // unchanged.
  assert.match(readFileSync(`${chosen}.tavelotheme`, 'utf8'), /"name": "..\/..\/a:b"/);
  // The folder does not exist, so the write fails after a path was chosen.
  choose(join(testFolder, 'no folder', 'theme.tavelotheme'));
  const { success, message } = (await page.ask('themes-export', { id })) as { success: boolean; message?: string };
  // Only the text before the first colon is compared, leaving the detail of the error open.
  assert.deepEqual([success, message?.split(':')[0]], [false, 'The theme could not be exported']);
});
