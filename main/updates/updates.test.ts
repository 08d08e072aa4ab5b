/*
 * Plays an update from look-up to installation against a feed folder that a local server hands
 * out. Each test puts a release into the feed, asks for it over the console's channels, and judges
 * the outcome by what was pushed back, which paths were requested and which version would start
 * next. The lists of requests, pushes and log words are emptied before each test, but the count of
 * restarts runs on, so the tests depend on their order.
 */
import '../../test/support/user-data.ts';

import assert from 'node:assert/strict';
import { execFileSync } from 'node:child_process';
import { generateKeyPairSync, hash } from 'node:crypto';
import {
  chmodSync,
  mkdirSync,
  readdirSync,
  readFileSync,
  rmSync,
  symlinkSync,
  truncateSync,
  writeFileSync,
} from 'node:fs';
import { join } from 'node:path';
import { after, beforeEach, test } from 'node:test';
import { filesIn } from '../../lib/http/files.ts';
import { createWebServer, listen } from '../../lib/http/server.ts';
import { signRecord } from '../../lib/updates/release.ts';
import { newestVersion } from '../../lib/updates/versions.ts';
import { testFolder } from '../../test/support/user-data.ts';

const feed = join(testFolder, 'feed');
const asked: string[] = [];
const server = createWebServer((_request, { pathname }) => {
  asked.push(pathname);
  return undefined;
}, filesIn(feed));
// Port 0 lets the system choose a free one. Static imports would run before this line, so the
// modules that may need the address are imported dynamically below.
process.env.UPDATE_FEED_URL = `http://127.0.0.1:${await listen(server, 0, '127.0.0.1')}/`;
after(() => server.close());

const { openConsole } = await import('../../test/support/console.ts');
const { installUpdate, registerUpdates } = await import('./index.ts');

const newKey = () => {
  const { privateKey, publicKey } = generateKeyPairSync('ed25519');
  return { own: privateKey, published: publicKey.export({ type: 'spki', format: 'pem' }) };
};
const makers = newKey();
const strangers = newKey();

const versions = join(testFolder, 'tavelo-bingo', 'versions');
const hostsVersions = join(testFolder, 'versions');
const running = { folder: join(versions, '8.8.0'), version: '8.8.0' };

/** A version that says its number when it is started. */
const putVersion = (folder: string, version: string) => {
  mkdirSync(join(folder, version, 'main'), { recursive: true });
  writeFileSync(join(folder, version, 'main', 'start.ts'), `console.log('${version}')`);
  // Each version carries the public key of the makers, so what the strangers sign does not match
  // it.
  writeFileSync(join(folder, version, 'release-key.pem'), makers.published);
};

/**
 * Signs the exact bytes of the record, so a later change of a single one no longer fits the
 * signature.
 */
const sign = (record: string, key = makers) => {
  writeFileSync(join(feed, 'latest.json'), record);
  writeFileSync(join(feed, 'latest.json.sig'), signRecord(Buffer.from(record), key.own));
};

/**
 * Packs the version in a folder aside, so that it can reach the versions folder only by way of the
 * archive. Size and hash come from the finished archive: harm done to it afterwards contradicts
 * the signed record.
 */
const release = (version: string) => {
  const file = `${version}.tar.gz`;
  const aside = join(testFolder, 'aside');
  putVersion(join(aside, 'tavelo-bingo', 'versions'), version);
  execFileSync('tar', ['-czf', join(feed, file), '-C', aside, 'tavelo-bingo']);
  rmSync(aside, { recursive: true });
  const content = readFileSync(join(feed, file));
  sign(
    JSON.stringify({ version, releaseDate: '2027-01-31', file, size: content.length, sha256: hash('sha256', content) }),
  );
};

let restarts = 0;
registerUpdates(() => (restarts += 1), running);
const { ask, tell, pushes } = await openConsole();
const log: unknown[] = [];
Object.assign(console, { log: (...words: unknown[]) => log.push(words[0]), error: () => {} });

const pushed = (channel: string) => pushes.filter((push) => push.channel === channel).map(({ values }) => values[0]);
const newest = () => newestVersion(running.folder, hostsVersions);

beforeEach(() => {
  for (const folder of [feed, versions, hostsVersions]) rmSync(folder, { recursive: true, force: true });
  mkdirSync(feed);
  putVersion(versions, '8.8.0');
  symlinkSync('8.8.0', join(versions, 'current'));
  // Emptied in place, because the server, the console and the log keep writing to these same
  // arrays.
  for (const list of [asked, pushes, log]) list.length = 0;
});

test('only a newer release is offered, and only one that its maker has signed is read', async () => {
  const cases: [prepare: () => void, answer: object][] = [
    [() => release('8.7.9'), { available: false, info: null }],
    [() => release('8.8.0'), { available: false, info: null }],
    [() => release('8.8'), { error: 'The newest version has no proper number: 8.8' }],
    [
      () => sign('{"version": "8.9.0"}', strangers),
      { error: 'The newest version is not signed by its maker, so it was refused.' },
    ],
    [
      () => rmSync(join(feed, 'latest.json.sig')),
      { error: 'New versions cannot be looked up (404). Try again later.' },
    ],
  ];
  for (const [prepare, answer] of cases) {
    prepare();
    assert.deepEqual(await ask('check-for-updates'), answer);
  }
  // The first two cases alone count as no update: 8.7.9 is older than the running 8.8.0, and 8.8.0
  // is the same. The three errors push neither piece of news.
  assert.deepEqual(pushed('update-not-available').length, 2);
  assert.deepEqual(pushed('update-available'), []);
});

test('a release that was tampered with or cut off is told to the host and leaves nothing to start', async () => {
  const archive = join(feed, '8.9.0.tar.gz');
  // Flips the lowest bit and keeps the length, so the size cannot give the change away. Byte 13 of
  // the record is the first dot of 8.9.0: it becomes a slash, the JSON still parses, and the
  // signature has to tell.
  const changeByte = (path: string, at: number) => {
    const content = readFileSync(path);
    content[at] = (content[at] ?? 0) ^ 1;
    writeFileSync(path, content);
  };
  const cases: [harm: () => void, message: string][] = [
    [() => rmSync(join(feed, 'latest.json.sig')), 'New versions cannot be looked up (404). Try again later.'],
    [
      () => sign(readFileSync(join(feed, 'latest.json'), 'utf8'), strangers),
      'The newest version is not signed by its maker, so it was refused.',
    ],
    [
      () => changeByte(join(feed, 'latest.json'), 13),
      'The newest version is not signed by its maker, so it was refused.',
    ],
    [() => changeByte(archive, 200), 'Version 8.9.0 arrived damaged. Try again.'],
    [() => truncateSync(archive, 200), 'Version 8.9.0 arrived damaged. Try again.'],
    [() => rmSync(archive), 'Version 8.9.0 could not be downloaded (404).'],
    [() => release('8.7.0'), 'There is no newer version any more.'],
  ];
  for (const [harm, message] of cases) {
    release('8.9.0');
    harm();
    // The hook before each test does not run between cases, so the pushes of the case before have
    // to go here.
    pushes.length = 0;
    await tell('download-update');
    assert.deepEqual(pushed('update-error'), [message]);
    assert.deepEqual(pushed('update-downloaded'), []);
    // Neither a restart nor the quit may act on a failed download: no restart is counted and no
    // half-unpacked folder stays behind.
    await tell('restart-app');
    installUpdate();
    assert.deepEqual(readdirSync(versions), ['8.8.0', 'current']);
    assert.equal(newest(), running.folder);
  }
  assert.equal(restarts, 0);
});

test('a release is fetched once however often it is asked for, starts after the quit, and replaces the version before', async () => {
  // By number 8.10.0 is newer than 8.8.0, though as text it would sort before it.
  release('8.10.0');
  const { info } = (await ask('check-for-updates')) as { info: { releaseDate: string } };
  assert.equal(info.releaseDate, '2027-01-31');
  // Both are sent before either is done, so the second meets a download under way. A third one
  // after the end gets the news again without another request for the archive.
  await Promise.all([tell('download-update'), tell('download-update')]);
  assert.ok(log.includes('Update download already in progress; ignoring the second request'));
  assert.deepEqual(pushed('download-progress').at(-1), { percent: 100 });
  assert.deepEqual(pushed('update-downloaded'), [info]);
  await tell('download-update');
  assert.equal(pushed('update-downloaded').length, 2);
  assert.equal(asked.filter((path) => path.endsWith('.tar.gz')).length, 1);
  assert.equal(newest(), running.folder, 'the running version starts until the quit');

  // This only calls the counter. installUpdate then does the work of the quit, and from there on
  // the new version is the newest.
  await tell('restart-app');
  assert.equal(restarts, 1);
  installUpdate();
  assert.equal(newest(), join(versions, '8.10.0'));
  assert.equal(String(execFileSync(process.execPath, [join(versions, 'current', 'main', 'start.ts')])), '8.10.0\n');
});

test('where the host may not write, the new version lies with their own data', async () => {
  release('8.11.0');
  // 0o711 lets another user pass through to the folders below. The umask may narrow the mode given
  // to mkdir, so chmod sets it once more.
  chmodSync(testFolder, 0o711);
  mkdirSync(hostsVersions, { mode: 0o777 });
  chmodSync(hostsVersions, 0o777);
  chmodSync(versions, 0o555);
  const isRoot = process.getuid?.() === 0;
  // Root may write everywhere, somebody else may not.
  if (isRoot) process.seteuid?.(65534);
  await tell('download-update');
  installUpdate();
  if (isRoot) process.seteuid?.(0);
  assert.deepEqual(pushed('update-error'), []);
  assert.equal(newest(), join(hostsVersions, '8.11.0'));
  assert.deepEqual(readdirSync(versions), ['8.8.0', 'current']);
});
