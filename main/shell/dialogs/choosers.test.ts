import assert from 'node:assert/strict';
import { existsSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { after, test } from 'node:test';
import { setTimeout as delay } from 'node:timers/promises';
import { inPage, openTestWindow } from '../../../test/support/windows.ts';
import { chooseFiles, chooseSaveFile } from './choosers.ts';
import { coverPage, uncoverPage } from './cover.ts';

const folder = mkdtempSync(join(tmpdir(), 'tavelo-choosers-'));
after(() => rmSync(folder, { recursive: true }));
process.env.PATH = `${folder}:${process.env.PATH}`;
const window = { closed: false, deliver: () => {} };
const skip = process.platform !== 'linux';

test('a saved file ends so that it is found again', { skip }, async () => {
  for (const [typed, saved] of [
    ['/night', '/night.zip'],
    ['/Friday 23.12', '/Friday 23.12.zip'],
    ['/night.zip', '/night.zip'],
  ]) {
    writeFileSync(join(folder, 'zenity'), `#!/bin/sh\necho '${typed}'\n`, { mode: 0o755 });
    const filters = [{ name: 'ZIP Files', extensions: ['zip'] }];
    assert.equal(await chooseSaveFile(window, { filters }), saved);
  }
});

test('files are chosen from within the folder they are looked for in', { skip }, async () => {
  const tellStart = `for value; do case $value in --filename=*) echo "\${value#*=}";; esac; done`;
  writeFileSync(join(folder, 'zenity'), `#!/bin/sh\n${tellStart}\n`, { mode: 0o755 });
  assert.deepEqual(await chooseFiles(window, { defaultPath: '/My Songs' }), ['/My Songs/']);
});

test('the cover that a chooser leaves does not come back over the next one', async () => {
  const asking = await openTestWindow();
  const script = `new Promise((resolve, reject) => {
    addEventListener('error', ({ message }) => reject(new Error(message)));
    (${coverPage})();
    (${uncoverPage})();
    (${coverPage})();
    setTimeout(() => resolve(document.querySelectorAll('dialog[open]').length), 100);
  })`;
  assert.equal(await inPage(asking, script), 1);
});

test('a chooser goes with the window that asks, and the next one has its turn', { skip }, async () => {
  const asking = await openTestWindow();
  const started = join(folder, 'started');
  writeFileSync(join(folder, 'zenity'), `#!/bin/sh\n: > '${started}'\nexec sleep 600\n`, { mode: 0o755 });
  const answer = chooseFiles(asking, {});
  while (!existsSync(started)) await delay(20);
  await asking.close();
  assert.equal(await answer, null);
  writeFileSync(join(folder, 'zenity'), '#!/bin/sh\necho /next\n', { mode: 0o755 });
  assert.deepEqual(await chooseFiles(window, {}), ['/next']);
});
