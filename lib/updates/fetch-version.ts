import { execFile } from 'node:child_process';
import { createWriteStream } from 'node:fs';
import { mkdir, rm } from 'node:fs/promises';
import { join } from 'node:path';
import { pipeline } from 'node:stream/promises';
import { promisify } from 'node:util';
import { downloaded } from '../http/downloaded.ts';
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

/** Makes a release ready among the versions, whole or not at all. It starts only once it is switched to. */
export const fetchVersion = async ({ feed, release, versions, onBytes, signal }: VersionFetch): Promise<void> => {
  const { version, file, size, sha256 } = release;
  const folder = unfinishedVersion(versions, version);
  const archive = join(folder, file);
  await rm(folder, { recursive: true, force: true });
  await mkdir(folder, { recursive: true });
  try {
    const parts = downloaded({
      file: { url: feed + file, filename: `Version ${version}`, size, sha256 },
      onBytes,
      signal,
    });
    await pipeline(parts, createWriteStream(archive));
    // As a game may be playing, it steps back behind everything else, and nothing is forced onto the disk yet.
    const unpack = ['tar', '-xzf', archive, '--strip-components=3', `tavelo-bingo/versions/${version}`];
    await run('nice', unpack, { cwd: folder, signal });
    await rm(archive);
  } catch (error) {
    await rm(folder, { recursive: true, force: true });
    throw error;
  }
};
