import { createHash } from 'node:crypto';
import { createReadStream, createWriteStream } from 'node:fs';
import { stat } from 'node:fs/promises';
import { join } from 'node:path';
import { pipeline } from 'node:stream/promises';
import { replaceFile } from '../files/replace-file.ts';
import { patientFetch } from '../http/patient-fetch.ts';
import type { DemoTrack } from './manifest.ts';

const SILENCE_MS = 30_000;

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

/** What comes from the store, with a failure of the connection told in words for the host. */
async function* received({ filename }: DemoTrack, answer: () => Promise<Response>): AsyncGenerator<Uint8Array> {
  let response: Response;
  try {
    response = await answer();
    if (response.ok && response.body) {
      yield* response.body;
      return;
    }
  } catch (error) {
    throw new Error(`${filename} could not be downloaded. Check your internet connection and try again.`, {
      cause: error,
    });
  }
  await response.body?.cancel();
  throw new Error(`${filename} could not be downloaded (${response.status}).`);
}

export interface TrackDownload {
  readonly track: DemoTrack;
  readonly dir: string;
  /** Called with the length of each part that has arrived. */
  readonly onBytes: (length: number) => void;
  readonly signal: AbortSignal;
}

/** Fetches a track whole, or leaves nothing of it. Rejects with a message for the host. */
export const downloadTrack = async ({ track, dir, onBytes, signal }: TrackDownload): Promise<void> => {
  const { url, filename, size, sha256 } = track;
  // Only the store itself is asked: a redirection could lead anywhere, and a venue's sign-in page is one.
  const answer = () => patientFetch(fetch, url, SILENCE_MS, { redirect: 'error', signal });
  const digest = createHash('sha256');
  let count = 0;

  async function* checked(parts: AsyncIterable<Uint8Array>) {
    for await (const part of parts) {
      count += part.length;
      if (count > size) throw new Error(`${filename} is larger than expected.`);
      digest.update(part);
      onBytes(part.length);
      yield part;
    }
  }

  await replaceFile(join(dir, filename), async (unfinished) => {
    await pipeline(received(track, answer), checked, createWriteStream(unfinished));
    if (count !== size || digest.digest('hex') !== sha256) {
      throw new Error(`${filename} arrived damaged. Try again.`);
    }
  });
};
