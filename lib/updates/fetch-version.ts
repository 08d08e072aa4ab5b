import { execFile } from 'node:child_process';
import { existsSync } from 'node:fs';
import { mkdir, rename, rm } from 'node:fs/promises';
import { join } from 'node:path';
import { promisify } from 'node:util';
import { downloadFile } from '../http/download-file.ts';
import type { Release } from './release.ts';
import { unfinishedVersion } from './versions.ts';

const run = promisify(execFile);

export interface VersionFetch {
  /** The folder in which its archive lies, with a slash at its end. */
  readonly feed: string;
  readonly release: Release;
  readonly versions: string;
  /** Called with the length of each part that has arrived. */
  readonly onBytes: (length: number) => void;
  readonly signal: AbortSignal;
}

/** Puts a release among the versions, whole or not at all. It starts only once it is switched to. */
export const fetchVersion = async ({ feed, release, versions, onBytes, signal }: VersionFetch): Promise<void> => {
  const { version, file, size, sha256 } = release;
  const place = join(versions, version);
  if (existsSync(place)) return;
  const folder = unfinishedVersion(versions, version);
  await rm(folder, { recursive: true, force: true });
  await mkdir(folder, { recursive: true });
  try {
    const archive = { url: feed + file, filename: `Version ${version}`, size, sha256 };
    await downloadFile({ file: archive, dir: folder, onBytes, signal });
    // As a game may be playing, it steps back behind everything else.
    const unpack = ['tar', '-xzf', archive.filename, '--strip-components=2', `tavelo-bingo/versions/${version}`];
    await run('nice', unpack, { cwd: folder, signal });
    // On the disk itself before it may start: the laptop can lose its power right after the switch.
    await run('sync', ['-f', folder], { signal });
    await rename(join(folder, version), place);
  } finally {
    await rm(folder, { recursive: true, force: true });
  }
};
