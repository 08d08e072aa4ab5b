import { createHash } from 'node:crypto';
import { createReadStream, createWriteStream } from 'node:fs';
import { stat } from 'node:fs/promises';
import { join } from 'node:path';
import { pipeline } from 'node:stream/promises';
import { replaceFile } from '../files/replace-file.ts';
import { type Download, downloaded } from '../http/downloaded.ts';
import type { DemoTrack } from './manifest.ts';

/** Whether the track lies in the folder whole. Its size is looked at first, since that costs nothing. */
export const trackOnDisk = async (dir: string, { filename, size, sha256 }: DemoTrack): Promise<boolean> => {
  const path = join(dir, filename);
  try {
    if ((await stat(path)).size !== size) return false;
    const digest = createHash('sha256');
    for await (const part of createReadStream(path)) digest.update(part);
    return digest.digest('hex') === sha256;
  } catch {
    return false;
  }
};

/** Fetches a track whole, or leaves nothing of it. */
export const downloadTrack = (dir: string, download: Download): Promise<void> =>
  replaceFile(join(dir, download.file.filename), (unfinished) =>
    pipeline(downloaded(download), createWriteStream(unfinished)),
  );
