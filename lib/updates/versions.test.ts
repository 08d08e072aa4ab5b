/*
 * Runs the choice, the switch and the removal of versions against real folders and links in a
 * temporary directory. Two folders stand for the installed versions and the host's own. The tests
 * share them and find them emptied, so a test has to put there whatever it needs.
 */
import assert from 'node:assert/strict';
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { mkdirSync, mkdtempSync, readdirSync, readlinkSync, rmSync, symlinkSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { basename, join } from 'node:path';
import { after, beforeEach, test } from 'node:test';
import { newestVersion, removeOldVersions, switchTo, unfinishedVersion } from './versions.ts';

const root = mkdtempSync(join(tmpdir(), 'tavelo-bingo-versions-'));
after(() => rmSync(root, { recursive: true }));
const installed = join(root, 'tavelo-bingo', 'versions');
const hosts = join(root, 'data', 'versions');

beforeEach(() => {
  for (const folder of [installed, hosts]) rmSync(folder, { recursive: true, force: true });
});

/**
 * Makes just the files that the code looks for: without the key `newestVersion` returns the
 * running folder at once, and without `start.ts` the link to a version is ignored.
 */
const put = (folder: string, version: string) => {
  mkdirSync(join(folder, version, 'main'), { recursive: true });
  writeFileSync(join(folder, version, 'main', 'start.ts'), '');
  writeFileSync(join(folder, version, 'release-key.pem'), '');
};

test('the version in force runs, or the newer one among the host’s own data', () => {
  // "gone" makes a link that leads to no folder, and an empty `own` makes no link. 8.10.0 has to
  // beat 8.8.0, though as plain text it would sort before it.
  const cases: [running: string, inForce: string, own: string, newest: string][] = [
    ['8.8.0', '8.8.0', '', join(installed, '8.8.0')],
    ['8.8.0', '8.10.0', '', join(installed, '8.10.0')],
    ['8.8.0', '8.8.0', '8.10.0', join(hosts, '8.10.0')],
    // Somebody has put a newer one in the place where the host may not write.
    ['9.0.0', '9.0.0', '8.10.0', join(installed, '9.0.0')],
    ['8.8.0', 'gone', 'gone', join(installed, '8.8.0')],
  ];
  for (const [running, inForce, own, newest] of cases) {
    // `beforeEach` runs once for the whole test, so the cases clear up between themselves.
    for (const folder of [installed, hosts]) rmSync(folder, { recursive: true, force: true });
    for (const version of [running, inForce]) if (version !== 'gone') put(installed, version);
    symlinkSync(inForce, join(installed, 'current'));
    mkdirSync(hosts, { recursive: true });
    if (own && own !== 'gone') put(hosts, own);
    if (own) symlinkSync(own, join(hosts, 'current'));
    assert.equal(newestVersion(join(installed, running), hosts), newest);
  }
});

test('a version takes its place when it is switched to, and never that of a newer one', () => {
  put(installed, '8.9.0');
  symlinkSync('8.9.0', join(installed, 'current'));
  for (const [version, current] of [
    ['8.10.0', '8.10.0'],
    ['8.9.1', '8.10.0'],
  ] as const) {
    // The folder has to carry this process's number, as `switchTo` looks for it under that name.
    put(installed, basename(unfinishedVersion(installed, version)));
    switchTo(installed, version);
    assert.equal(readlinkSync(join(installed, 'current')), current);
  }
  // 8.9.1 was refused before its folder was renamed, so it still lies there unfinished.
  assert.deepEqual(readdirSync(installed), [`.8.9.1-${process.pid}`, '8.10.0', '8.9.0', 'current']);
});

test('versions before the running one go, unless another copy runs or makes them', {
  skip: process.platform !== 'linux',
}, async () => {
  for (const version of ['8.6.0', '8.7.0', '8.8.0', '8.9.0']) put(installed, version);
  symlinkSync('8.8.0', join(installed, 'current'));
  // `argv0` puts this path at the start of the command line, so `sleep` looks like a copy that
  // runs from 8.7.0.
  const other = spawn('sleep', ['60'], { argv0: join(installed, '8.7.0', 'node') });
  const ended = spawn('true');
  // Once it has exited, its number is gone from `/proc`, and the folder that bears it counts as
  // abandoned.
  await once(ended, 'exit');
  put(installed, `.8.9.1-${ended.pid}`);
  const making = unfinishedVersion(installed, '8.9.1');
  mkdirSync(making);
  await removeOldVersions(installed, '8.8.0');
  other.kill();
  assert.deepEqual(readdirSync(installed), [`.8.9.1-${process.pid}`, '8.7.0', '8.8.0', '8.9.0', 'current']);
});
