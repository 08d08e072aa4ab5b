import assert from 'node:assert/strict';
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { after, test } from 'node:test';
import { chooseSaveFile } from './choosers.ts';

const folder = mkdtempSync(join(tmpdir(), 'tavelo-choosers-'));
after(() => rmSync(folder, { recursive: true }));

test('a saved file ends so that it is found again', { skip: process.platform !== 'linux' }, async () => {
  process.env.PATH = `${folder}:${process.env.PATH}`;
  const window = { closed: false, deliver: () => {} };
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
