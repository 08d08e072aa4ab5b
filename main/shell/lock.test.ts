import assert from 'node:assert/strict';
import { spawn } from 'node:child_process';
import { statSync } from 'node:fs';
import { connect } from 'node:net';
import { join } from 'node:path';
import { buffer } from 'node:stream/consumers';
import { test } from 'node:test';
import { testFolder } from '../../test/support/user-data.ts';

process.env.TAVELO_BINGO_USER_DATA = join(testFolder, 'a folder with a longer path than a socket can have'.repeat(3));
const folder = process.env.TAVELO_BINGO_USER_DATA;
const { onSecondLaunch, takeLock } = await import('./lock.ts');

const launchAgain = async (note: object) => {
  const call = `import(${JSON.stringify(join(import.meta.dirname, 'lock.ts'))}).then(async ({ takeLock }) => {
    process.stdout.write(String(await takeLock(${JSON.stringify(note)})));
    process.exit();
  })`;
  const child = spawn(process.execPath, ['--eval', call], { stdio: ['ignore', 'pipe', 'inherit'] });
  return String(await buffer(child.stdout));
};

test('one copy runs on a folder, which is its owner’s alone, and hears only what a launch has to say', {
  skip: process.platform === 'win32',
}, async () => {
  assert.equal(await takeLock({}), true);
  assert.equal(statSync(folder).mode & 0o777, 0o700);
  const notes: object[] = [];
  onSecondLaunch((note) => notes.push(note));

  process.chdir(folder);
  for (const text of ['{"no end', 'not a note\n', 'x'.repeat(100_000), '7\n']) {
    const launch = connect('.launches', () => launch.write(text));
    launch.on('error', () => {}).resume();
    if (text === '{"no end') launch.unref();
    else await new Promise((closed) => launch.on('close', closed));
  }
  assert.equal(await launchAgain({ dbFile: 'tavelo-bingo.db' }), 'false');
  assert.deepEqual(notes, [{ dbFile: 'tavelo-bingo.db' }]);
});
