// Making a release, against packing the same files with tar; and how long the core keeps a page waiting while it updates.
import '../test/support/user-data.ts';

import { spawnSync } from 'node:child_process';
import { generateKeyPairSync } from 'node:crypto';
import { createReadStream, mkdirSync, rmSync, writeFileSync } from 'node:fs';
import { createServer } from 'node:http';
import { join } from 'node:path';
import { setTimeout as delay } from 'node:timers/promises';
import { listen } from '../lib/http/server.ts';
import { openTestDatabase } from '../test/support/database.ts';
import { openPage } from '../test/support/page.ts';
import { median, timeOf } from '../test/support/timing.ts';
import { testFolder } from '../test/support/user-data.ts';

/**
 * Measures two things in turn. First it times the packaging script and tar as child processes on
 * the same content. Then it serves the finished release from a local HTTP server to the update
 * code, which runs in this process as version 1.0.0, and keeps sending it a page's request until
 * the download ends. Breaking either limit makes the exit code 1.
 */
const LIMIT = 1.5;
const TURNS = 3;
const LONGEST_WAIT_MS = 50;

const feed = join(testFolder, 'feed');
const key = join(testFolder, 'key.pem');
const { privateKey, publicKey } = generateKeyPairSync('ed25519');
// The packaging script gets this private half through UPDATE_SIGNING_KEY; the public half goes
// into the older version's folder below. Both must come from the same pair.
writeFileSync(key, privateKey.export({ type: 'pkcs8', format: 'pem' }));

/**
 * Blocks until the program ends, so a timer around it covers the whole run. Output is discarded; a
 * program that cannot start or is killed has the status null and throws as well.
 */
const run = (program: string, ...parameters: string[]) => {
  const { status } = spawnSync(program, parameters, {
    cwd: join(import.meta.dirname, '..'),
    env: { ...process.env, UPDATE_SIGNING_KEY: key },
    stdio: 'ignore',
  });
  if (status !== 0) throw new Error(`${program} failed`);
};
const makeRelease = () => run('npm', 'run', 'package', '--', '--version', '99.0.0', '--out', feed);

// This untimed release provides the archive whose unpacked folder tar packs again in each turn.
makeRelease();
run('tar', '-xzf', join(feed, `tavelo-bingo-99.0.0-linux-${process.arch}.tar.gz`), '-C', testFolder);
const releases: number[] = [];
const packings: number[] = [];
for (let turn = 0; turn < TURNS; turn += 1) {
  releases.push(await timeOf(makeRelease));
  packings.push(
    await timeOf(() => run('tar', '-czf', join(testFolder, 'same.tar.gz'), '-C', testFolder, 'tavelo-bingo')),
  );
}
const ratio = median(releases) / median(packings);
const seconds = (times: number[]) => `${(median(times) / 1000).toFixed(1)} s`;
console.log(
  `a release: ${ratio.toFixed(2)} (${LIMIT}); ${seconds(releases)}, tar -cz of its files ${seconds(packings)}`,
);

const server = createServer(({ url = '' }, response) => createReadStream(join(feed, url)).pipe(response));
process.env.UPDATE_FEED_URL = `http://localhost:${await listen(server, 0)}/`;
/**
 * Imported only after UPDATE_FEED_URL is set, so the address is there even for code that reads it
 * while loading.
 */
const { registerAccount } = await import('../main/account/index.ts');
const { registerUpdates } = await import('../main/updates/index.ts');
const folder = join(testFolder, 'older', '1.0.0');
mkdirSync(folder, { recursive: true });
writeFileSync(join(folder, 'release-key.pem'), publicKey.export({ type: 'spki', format: 'pem' }));
openTestDatabase();
registerAccount();
registerUpdates(() => {}, { folder, version: '1.0.0' });

const { ask, tell } = openPage();
const { log } = console;
console.log = () => {};
let fetching = true;
/**
 * Not awaited here, so that the loop below runs alongside the download. The flag can only change
 * in a later callback, so the loop runs at least once and the maximum has a value.
 */
const fetched = tell('download-update').then(() => (fetching = false));
const waits: number[] = [];
while (fetching) {
  // A page asks at any moment: what the core is busy with then counts as well.
  const due = performance.now() + 2;
  await delay(2);
  await ask('update-display-settings', { video_font_size: waits.length });
  // Counted from when the request was due, not from when it was sent. If the core is busy until 32
  // ms into the pass and answers 1 ms later, the wait is 33 - 2 = 31 ms, not 1.
  waits.push(performance.now() - due);
}
await fetched;
console.log = log;
const longest = Math.max(...waits);
console.log(
  `while an update is fetched and unpacked a page waits ${longest.toFixed(0)} ms at most (${LONGEST_WAIT_MS}), ${median(waits).toFixed(1)} ms mostly`,
);
rmSync(testFolder, { recursive: true });
process.exit(ratio > LIMIT || longest > LONGEST_WAIT_MS ? 1 : 0);
