/*
 * Packs a release, installs it under an older number and lets that copy update itself from a local
 * web server. The servers have to be up before packing, because their addresses are handed to the
 * packing script and the application is started without them. The test then goes through the
 * download, the restart and the removal of the old version. It runs on Linux only, where the
 * expected archive name applies.
 */
import assert from 'node:assert/strict';
import { execFile } from 'node:child_process';
import { generateKeyPairSync } from 'node:crypto';
import {
  mkdirSync,
  mkdtempSync,
  readdirSync,
  readFileSync,
  renameSync,
  rmSync,
  symlinkSync,
  writeFileSync,
} from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { after, test } from 'node:test';
import { promisify } from 'node:util';
import { filesIn } from '../../lib/http/files.ts';
import { createWebServer, listen } from '../../lib/http/server.ts';
import { startSandbox } from '../../sandbox/server.ts';
import { createAccount, forgetBrowser, lookInto, pressToEnd, startApplication, until } from '../support/application.ts';

const run = promisify(execFile);
const root = mkdtempSync(join(tmpdir(), 'tavelo-bingo-release-'));
after(() => rmSync(root, { recursive: true, force: true, maxRetries: 5 }));

const feed = join(root, 'feed');
const versions = join(root, 'tavelo-bingo', 'versions');

/** Packing takes seconds, so the version that the host has is the newest one under an older number. */
const makeOlder = (from: string, to: string) => {
  // The folder is renamed first and the link made anew after it: a symbolic link stores its target
  // as text, so the old one would point to a name that is gone. The new target is relative to the
  // folder of the link.
  renameSync(join(versions, from), join(versions, to));
  rmSync(join(versions, 'current'));
  symlinkSync(to, join(versions, 'current'));
  const record = join(versions, to, 'package.json');
  // With a string as pattern, `replace` changes the first occurrence only.
  writeFileSync(record, readFileSync(record, 'utf8').replace(from, to));
};

test('a packaged copy finds a release, fetches it and comes back as the new version, with the host signed in', {
  skip: process.platform !== 'linux',
}, async () => {
  mkdirSync(feed);
  const server = createWebServer(filesIn(feed));
  const sandbox = await startSandbox();
  after(() => Promise.all([server.close(), sandbox.close()]));
  const key = join(root, 'key.pem');
  // The key pair is made for this run, and the script gets the private half as a PEM file through
  // `UPDATE_SIGNING_KEY`.
  writeFileSync(key, generateKeyPairSync('ed25519').privateKey.export({ type: 'pkcs8', format: 'pem' }));
  // Port 0 lets the system pick a free one, and what `listen` answers with goes into the feed's
  // address.
  const environment = {
    UPDATE_SIGNING_KEY: key,
    UPDATE_FEED_URL: `http://localhost:${await listen(server, 0)}/`,
    SERVER_URL: sandbox.url,
    // Packs lightly: it takes half as long.
    GZIP: '-1',
  };
  const make = [join(import.meta.dirname, '../../scripts/package.ts'), '--out', feed, '--version', '99.0.0'];
  // The test's own values are spread last, so they win over variables of the same name in the
  // surrounding environment.
  await run(process.execPath, make, { env: { ...process.env, ...environment } });
  // The exact list also shows that packing leaves no half-made files in the folder that is served.
  assert.deepEqual(readdirSync(feed), ['latest.json', 'latest.json.sig', 'tavelo-bingo-99.0.0-linux-x64.tar.gz']);
  await run('tar', ['-xzf', join(feed, 'tavelo-bingo-99.0.0-linux-x64.tar.gz'), '-C', root]);
  makeOlder('99.0.0', '8.8.0');

  // Nothing but the package tells it of the feed and the account server.
  const app = await startApplication({ program: join(root, 'tavelo-bingo', 'tavelo-bingo'), parameters: ['--demo'] });
  const page = await app.window('/dist/index.html');
  await createAccount(page);
  await page.getByRole('button', { name: 'Download and install Version 99.0.0' }).click();
  const restart = page.getByRole('button', { name: 'Restart now to finish installing the update' });
  // The restart is offered once the download is through, so this wait spans the whole fetch.
  await restart.waitFor();
  forgetBrowser(app.data);
  await pressToEnd(restart);
  assert.equal((await app.ended).code, 0);

  const updated = await (await lookInto(app.data)).window('/dist/index.html');
  await updated.getByRole('heading', { name: 'The Crown' }).waitFor();
  await updated.getByRole('link', { name: 'About' }).click();
  await updated.getByText('Version 99.0.0').waitFor();
  // Polled, because the old folder may go some time after the new console is up. `join` puts
  // commas between the names, so the text matches only when `8.8.0` is no longer there.
  await until(() => readdirSync(versions).join() === '99.0.0,current', 'the old version to go');
  await updated.close();
  await app.allEnded;
  rmSync(app.data, { recursive: true, force: true, maxRetries: 5 });
});
