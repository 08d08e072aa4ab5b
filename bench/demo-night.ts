// An installation of Demo Night, against fetching and hashing the same files one after another and reading their lengths.
import '../test/support/user-data.ts';

import { spawn } from 'node:child_process';
import { createHash } from 'node:crypto';
import { createWriteStream, mkdirSync, rmSync } from 'node:fs';
import { join } from 'node:path';
import { createInterface } from 'node:readline';
import { pipeline } from 'node:stream/promises';
import type { DemoNightManifest } from '../lib/demo-night/manifest.ts';
import { openTestDatabase } from '../test/support/database.ts';
import { openPage } from '../test/support/page.ts';
import { median, timeOf } from '../test/support/timing.ts';
import { testFolder } from '../test/support/user-data.ts';

const LIMIT = 1.3;
const ROUNDS = 5;

/** In a process of its own, as in the world outside. */
const sandbox = spawn(process.execPath, [join(import.meta.dirname, '../sandbox/index.ts')], {
  stdio: ['pipe', 'pipe', 'inherit'],
});
/**
 * Reads the child's output line by line until one names the address. If the output ends before
 * that, the loop runs out and the error is thrown.
 */
const listening = async () => {
  for await (const line of createInterface(sandbox.stdout)) {
    const [, url] = /^listening on (.*)$/.exec(line) ?? [];
    if (url) return url;
  }
  throw new Error('The sandbox did not start');
};
const url = await listening();
// Both variables are set before the dynamic imports below. Static imports would be evaluated
// before the address is known, and a module that reads the variables on loading would miss them.
process.env.SERVER_URL = url;
process.env.DEMO_URL_PREFIX = new URL('/demo-night/', url).href;
const { registerDemoNight } = await import('../main/demo-night/index.ts');
const { ffprobePath, getVideoDurationInSeconds } = await import('../main/library/index.ts');

const fetchList = async () => (await (await fetch(`${url}/demo-night/manifest`)).json()) as DemoNightManifest;
// The sandbox makes the songs when it is first asked for them.
await fetchList();

const folder = join(testFolder, 'bare');

/** What nobody can do without. */
const fetchAndProbe = async () => {
  // Throws if the folder exists, so each run relies on the loop below having removed it after the
  // one before.
  mkdirSync(folder);
  const { tracks } = await fetchList();
  // Inside the loop `url` is the address of a song and hides that of the sandbox, which
  // `fetchList` goes on using.
  for (const { url, filename, sha256 } of tracks) {
    const digest = createHash('sha256');
    const { body } = await fetch(url);
    if (!body) throw new Error(`Nothing came from ${url}`);
    // Hashes each part on its way to the disk, so a file need not be read a second time to be
    // checked.
    async function* hashed(parts: AsyncIterable<Uint8Array>) {
      for await (const part of parts) {
        digest.update(part);
        yield part;
      }
    }
    await pipeline(body, hashed, createWriteStream(join(folder, filename)));
    // The digest is complete only once the pipeline has ended. It can be taken once, which is why
    // each file gets a new hash.
    if (digest.digest('hex') !== sha256) throw new Error(`${filename} is damaged`);
  }
  for (const { filename } of tracks) await getVideoDurationInSeconds(join(folder, filename), ffprobePath);
};

openTestDatabase();
registerDemoNight();
const { ask } = openPage();
/**
 * `ask` reports a failure in its answer. Turned into an error here, a failed installation cannot
 * count as a quick one.
 */
const install = async () => {
  const answer = await ask('demo-night-install');
  if (!answer.success) throw new Error('Demo Night was not installed');
};

const { log } = console;
console.log = () => {};
const bare: number[] = [];
const whole: number[] = [];
for (let round = 0; round < ROUNDS; round += 1) {
  bare.push(await timeOf(fetchAndProbe));
  // Clearing up after either side stays outside the timings, and has to happen before the next
  // round can install and fetch everything anew.
  rmSync(folder, { recursive: true });
  whole.push(await timeOf(install));
  await ask('demo-night-remove');
}
console.log = log;

const ratio = median(whole) / median(bare);
const seconds = (times: number[]) => `${(median(times) / 1000).toFixed(2)} s`;
console.log(
  `installation of Demo Night: ${ratio.toFixed(2)} (${LIMIT}); ${seconds(whole)}, its files fetched, hashed and probed by themselves ${seconds(bare)}`,
);
sandbox.stdin.end();
process.exit(ratio > LIMIT ? 1 : 0);
