import { createHash } from 'node:crypto';
import { createReadStream } from 'node:fs';
import { stat } from 'node:fs/promises';
import { join } from 'node:path';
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
