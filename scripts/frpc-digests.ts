/**
 * Writes the digests of the official tunnel client programs into `lib/relay/frpc-digests.ts`: run it where the internet is,
 * whenever the version in `frpc-release.ts` changes. An archive counts only when it is on the project's own published list.
 */
import { mkdtemp, readFile, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join, resolve } from 'node:path';
import { download } from '../lib/relay/download.ts';
import { BINARY_SHA256 } from '../lib/relay/frpc-digests.ts';
import { archiveNamed, FRP_RELEASES, FRP_VERSION, sha256File } from '../lib/relay/frpc-release.ts';
import { unpackFrpc } from '../lib/relay/unpack-frpc.ts';

const PUBLISHED_LIST = 'frp_sha256_checksums.txt';

/**
 * Each archive is hashed and looked up with its file name on the published list before it is
 * unpacked. The digest kept is that of the program inside, not of the archive, so the two must not
 * be mixed up.
 */
export const officialDigests = async (keys: readonly string[], releases = FRP_RELEASES) => {
  const folder = await mkdtemp(join(tmpdir(), 'frpc-digests-'));
  const fetchFile = async (name: string) => {
    await download(`${releases}/v${FRP_VERSION}/${name}`, join(folder, name));
    return join(folder, name);
  };
  try {
    const lines = (await readFile(await fetchFile(PUBLISHED_LIST), 'utf8')).split('\n');
    // The gap between digest and name is narrowed to one space, the form in which the pair is
    // looked up below.
    const published = new Set(lines.map((line) => line.trim().split(/\s+/).join(' ')));
    const digests: Record<string, string> = {};
    for (const key of keys) {
      const archive = archiveNamed(key);
      const digest = await sha256File(await fetchFile(archive.fileName));
      // One archive that is not listed ends the whole run, so the digests on disk stay as they
      // were.
      if (!published.has(`${digest} ${archive.fileName}`))
        throw new Error(`${archive.fileName} is not the published one`);
      digests[key] = await sha256File(await unpackFrpc(folder, archive));
    }
    return digests;
  } finally {
    await rm(folder, { recursive: true });
  }
};

if (import.meta.main) {
  const file = resolve(import.meta.dirname, '../lib/relay/frpc-digests.ts');
  const source = await readFile(file, 'utf8');
  const digests = await officialDigests(Object.keys(BINARY_SHA256));
  const entries = Object.entries(digests).map(([key, digest]) => `  ${key}: '${digest}',\n`);
  // Replaces the first braces that open at a line's end and hold no other closing brace. Keys are
  // written without quotes, so each must be a valid property name.
  await writeFile(file, source.replace(/\{\n[^}]*\}/, `{\n${entries.join('')}}`));
}
