/*
 * Runs the choosers against a shell script named zenity that stands first in the PATH and prints a
 * prepared path. Each test that needs it writes its own script before it asks, so the tests share
 * one folder and depend on running one after the other. The cover is tested by itself, in a real
 * page.
 */
import assert from 'node:assert/strict';
import { existsSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { homedir, tmpdir } from 'node:os';
import { join } from 'node:path';
import { after, test } from 'node:test';
import '../../../test/support/user-data.ts';
import { setTimeout as delay } from 'node:timers/promises';
import { inPage, openTestWindow } from '../../../test/support/windows.ts';
import { chooseFiles, chooseSaveFile } from './choosers.ts';
import { coverPage, uncoverPage } from './cover.ts';

const folder = mkdtempSync(join(tmpdir(), 'tavelo-choosers-'));
after(() => rmSync(folder, { recursive: true }));
process.env.PATH = `${folder}:${process.env.PATH}`;
/**
 * Not a BrowserWindow, so no page is covered. It cannot show a message box either: a chooser that
 * fails, or a completed name that exists already, makes the test fail.
 */
const window = { closed: false, deliver: () => {} };
const skip = process.platform !== 'linux';

test('a saved file ends so that it is found again', { skip }, async () => {
  // In "/Friday 23.12" the part after the dot is not "zip", so the ending is added; "/night.zip"
  // stays as it is.
  for (const [typed, saved] of [
    ['/night', '/night.zip'],
    ['/Friday 23.12', '/Friday 23.12.zip'],
    ['/night.zip', '/night.zip'],
  ]) {
    writeFileSync(join(folder, 'zenity'), `#!/bin/sh\necho '${typed}'\n`, { mode: 0o755 });
    const filters = [{ name: 'ZIP Files', extensions: ['zip'] }];
    assert.equal(await chooseSaveFile(window, { title: 'Save', filters }), saved);
  }
});

test('a chooser opens in the folder it is told, else where the host was last with such files', { skip }, async () => {
  const starts = join(folder, 'starts');
  // Appends what follows the first "=" of the "--filename=" argument to a file, one line for each
  // chooser. The backslash keeps the template from filling in the shell's own expansion.
  const tellStart = `for value; do case $value in --filename=*) echo "\${value#*=}" >> '${starts}';; esac; done`;
  const choosing = (path: string) =>
    writeFileSync(join(folder, 'zenity'), `#!/bin/sh\n${tellStart}\necho '${path}'\n`, { mode: 0o755 });
  const pictures = { title: 'Choose Picture', filters: [{ name: 'Images', extensions: ['jpg', 'png'] }] };
  const cards = { title: 'Save Cards', defaultPath: 'Friday.pdf', filters: [{ name: 'PDF', extensions: ['pdf'] }] };

  // The first choice stores this folder for pictures. The cards are of another kind with nothing
  // stored, so they start in the home folder, and the third chooser finds the pictures' folder
  // again.
  choosing(join(folder, 'logo.png'));
  await chooseFiles(window, { ...pictures, defaultPath: '/My Songs' });
  await chooseSaveFile(window, cards);
  await chooseFiles(window, pictures);
  assert.deepEqual(readFileSync(starts, 'utf8').trim().split('\n'), [
    '/My Songs/',
    join(homedir(), 'Friday.pdf'),
    `${folder}/`,
  ]);
});

// The close event comes later than the call to close. By then the second cover is in place, and
// the first must not try to show itself again after its removal; that would raise the error
// listened for here.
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
  // The empty file tells the test that the chooser is running. With exec the sleep takes the
  // shell's place, so ending the process leaves no child behind.
  writeFileSync(join(folder, 'zenity'), `#!/bin/sh\n: > '${started}'\nexec sleep 600\n`, { mode: 0o755 });
  const answer = chooseFiles(asking, { title: 'Choose' });
  while (!existsSync(started)) await delay(20);
  await asking.close();
  assert.equal(await answer, null);
  writeFileSync(join(folder, 'zenity'), '#!/bin/sh\necho /next\n', { mode: 0o755 });
  assert.deepEqual(await chooseFiles(window, { title: 'Choose' }), ['/next']);
});
