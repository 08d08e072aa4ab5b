/**
 * Makes a release: an archive that runs by itself on a host's computer, and the signed record by which copies out there find
 * it. Everything is made ready aside, so that two may be made at once.
 */
import { execFileSync } from 'node:child_process';
import { createPrivateKey, createPublicKey, hash } from 'node:crypto';
import {
  copyFileSync,
  mkdirSync,
  mkdtempSync,
  readFileSync,
  renameSync,
  rmSync,
  symlinkSync,
  writeFileSync,
} from 'node:fs';
import { join, resolve } from 'node:path';
import { parseArgs } from 'node:util';
import { isSafeAddress } from '../lib/http/safe-address.ts';
import { BINARY_SHA256 } from '../lib/relay/frpc-digests.ts';
import { BUILD_CONFIG, envFilePaths, loadEnvConfig, resolveKeys } from '../lib/shell/configuration.ts';
import { isSigned, isVersion, RECORD, type Release, SIGNATURE, signRecord } from '../lib/updates/release.ts';
import { CURRENT, ENTRY, NODE, PUBLIC_KEY } from '../lib/updates/versions.ts';
import type { ConfigurationKey } from '../main/configuration/index.ts';
import { putApplication } from './package-contents.ts';

const root = join(import.meta.dirname, '..');

/**
 * Typed as `never`, so that readKey can return it and still have a key as its only result.
 */
const fail = (message: string): never => {
  console.error(message);
  process.exit(1);
};

const { values: options } = parseArgs({ options: { out: { type: 'string' }, version: { type: 'string' } } });
/**
 * A relative folder counts from the working directory, which is the root of the sources when
 * package.mjs starts this script.
 */
const out = resolve(options.out ?? join(root, 'release'));
const version = options.version ?? JSON.parse(readFileSync(join(root, 'package.json'), 'utf8')).version;
if (process.platform !== 'linux') fail('Releases are made for Linux, on Linux.');
// Checked before anything is written, because the version becomes a folder's name, a link's target
// and part of the archive's name.
if (!isVersion(version)) fail(`"${version}" is no version: it takes three numbers, as in 8.9.0.`);

const given = [process.env, loadEnvConfig(envFilePaths(process.env.TAVELO_BINGO_ENV_FILE, [root]))];

/** Keys for developers alone are not among them, nor is the one that picks the way to phones. */
const services = resolveKeys(
  {
    SERVER_URL: '',
    BACKEND_URL: '',
    DOMAIN: '',
    PASS_URL: '',
    LIBRARY_BASE_URL: '',
    DEMO_URL_PREFIX: '',
    UPDATE_FEED_URL: '',
  } satisfies Partial<Record<ConfigurationKey, string>>,
  given,
);
const { UPDATE_FEED_URL: feed } = services;
// An unset feed is allowed and only brings a warning at the end.
if (feed && !(isSafeAddress(feed) && feed.endsWith('/'))) {
  fail(`UPDATE_FEED_URL names a folder of the web, as in https://tavelo.example/releases/, and not "${feed}".`);
}

/**
 * Resolved apart from `services`, because all of those are written into the release and the path
 * of the signing key must not be.
 */
const { UPDATE_SIGNING_KEY: keyFile } = resolveKeys({ UPDATE_SIGNING_KEY: '' }, given);
/**
 * A file that cannot be read, one that holds no private key and a key of another type all end in
 * the same message: the first two throw, the last falls through.
 */
const readKey = () => {
  try {
    const key = createPrivateKey(readFileSync(keyFile));
    if (key.asymmetricKeyType === 'ed25519') return key;
  } catch {}
  return fail(`UPDATE_SIGNING_KEY names the PEM file of a private Ed25519 key, and "${keyFile}" is none.`);
};
const privateKey = keyFile ? readKey() : undefined;
const publicKey = privateKey && createPublicKey(privateKey).export({ type: 'spki', format: 'pem' }).toString();

/**
 * The inner readlink finds the launcher even when it is started through a link; the outer one
 * turns the current link into the real version folder, so a running copy keeps its paths if that
 * link moves on. Names in `${}` are filled in here, those with a bare `$` by the shell.
 */
const LAUNCHER = `#!/bin/sh
version=$(readlink -f "$(dirname "$(readlink -f "$0")")/versions/${CURRENT}")
exec "$version/${NODE}" "$version/${ENTRY}" "$@"
`;

/**
 * One moment for both dates, each written in UTC, so that package.json and the release record name
 * the same day.
 */
const released = new Date();

/** The folder that the archive unpacks to. */
const putProgram = (program: string) => {
  const folder = join(program, 'versions', version);
  mkdirSync(folder, { recursive: true });
  writeFileSync(join(program, 'tavelo-bingo'), LAUNCHER, { mode: 0o755 });
  // The target is the bare version, relative to the link, so it holds wherever the archive is
  // unpacked.
  symlinkSync(version, join(program, 'versions', CURRENT));
  const releaseDate = released.toLocaleDateString('en-AU', { dateStyle: 'medium', timeZone: 'UTC' });
  putApplication(folder, { version, releaseDate });
  writeFileSync(
    join(folder, BUILD_CONFIG),
    Object.entries(services)
      .map(([key, value]) => `${key}=${value}\n`)
      .join(''),
  );
  if (publicKey) writeFileSync(join(folder, PUBLIC_KEY), publicKey);
};

mkdirSync(out, { recursive: true });
/**
 * Inside `out`, so that the renames below stay on one file system; the random ending keeps two
 * runs apart.
 */
const aside = mkdtempSync(join(out, '.unfinished-'));
process.on('exit', () => rmSync(aside, { recursive: true, force: true }));
// A signal would otherwise end the process without its exit event, and the unfinished folder would
// be left behind.
for (const signal of ['SIGINT', 'SIGTERM']) process.on(signal, () => process.exit(1));

putProgram(join(aside, 'tavelo-bingo'));
const file = `tavelo-bingo-${version}-linux-${process.arch}.tar.gz`;
const archive = join(aside, file);
execFileSync('tar', ['-czf', archive, '--owner=0', '--group=0', '-C', aside, 'tavelo-bingo'], { stdio: 'inherit' });
const content = readFileSync(archive);
const release: Release = {
  version,
  releaseDate: released.toISOString().slice(0, 10),
  file,
  size: content.length,
  sha256: hash('sha256', content),
};
/**
 * The same bytes are signed and written: formatting the record again could change them and spoil
 * the signature.
 */
const record = Buffer.from(`${JSON.stringify(release, null, 2)}\n`);
writeFileSync(join(aside, RECORD), record);
// Without a key, a signature from an earlier release is taken away, since it would not belong to
// the new record.
if (privateKey) writeFileSync(join(aside, SIGNATURE), signRecord(record, privateKey));
else rmSync(join(out, SIGNATURE), { force: true });

/**
 * Reads back what lies in `out`, whoever put it there. Another run's release passes too, if its
 * archive matches its record and, where this run has a key, its signature fits that key.
 */
const fitTogether = (): boolean => {
  const put = readFileSync(join(out, RECORD));
  const { file, sha256 }: Release = JSON.parse(put.toString());
  if (publicKey && !isSigned(put, readFileSync(join(out, SIGNATURE), 'utf8'), publicKey)) return false;
  return hash('sha256', readFileSync(join(out, file))) === sha256;
};
do {
  // The archive goes first, so that the record does not name a file that is yet to come.
  for (const name of [file, RECORD, ...(privateKey ? [SIGNATURE] : [])]) {
    // Renaming a finished copy swaps the file in one step, so nobody reads half of it. The
    // original stays aside for another round.
    copyFileSync(join(aside, name), join(aside, 'copy'));
    renameSync(join(aside, 'copy'), join(out, name));
  }
  // Another release may be put in the same place at this moment: whoever is last sees to it.
} while (!fitTogether());
console.log(`${join(out, file)} (${Math.round(content.length / 1e6)} MB)`);

/**
 * None of these stops the release: each is only printed once it is made, and the exit status stays
 * the same.
 */
const concerns = {
  'UPDATE_SIGNING_KEY names no key: copies of this release will never update.': !publicKey,
  'UPDATE_FEED_URL is not set: copies of this release will not look for newer ones.': !feed,
  'SERVER_URL is not set: copies of this release know no account server.': !services.SERVER_URL,
  'lib/relay/frpc-digests.ts is empty, so no tunnel will open: run scripts/frpc-digests.ts before.':
    !Object.values(BINARY_SHA256).some(Boolean),
};
for (const [concern, holds] of Object.entries(concerns)) if (holds) console.warn(concern);
