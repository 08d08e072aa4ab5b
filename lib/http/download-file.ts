import { createHash } from 'node:crypto';
import { createWriteStream } from 'node:fs';
import { join } from 'node:path';
import { pipeline } from 'node:stream/promises';
import { replaceFile } from '../files/replace-file.ts';
import { patientFetch } from './patient-fetch.ts';

const SILENCE_MS = 30_000;

/** What is known of a file before it arrives. Its name is how the host hears of it, too. */
export interface RemoteFile {
  readonly url: string;
  readonly filename: string;
  /** In bytes. */
  readonly size: number;
  readonly sha256: string;
}

/** What comes from the store, with a failure of the connection told in words for the host. */
async function* received({ filename }: RemoteFile, answer: () => Promise<Response>): AsyncGenerator<Uint8Array> {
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

export interface Download {
  readonly file: RemoteFile;
  readonly dir: string;
  /** Called with the length of each part that has arrived. */
  readonly onBytes: (length: number) => void;
  readonly signal: AbortSignal;
}

/** Fetches a file whole, or leaves nothing of it. Rejects with a message for the host. */
export const downloadFile = async ({ file, dir, onBytes, signal }: Download): Promise<void> => {
  const { url, filename, size, sha256 } = file;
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
    await pipeline(received(file, answer), checked, createWriteStream(unfinished));
    if (count !== size || digest.digest('hex') !== sha256) {
      throw new Error(`${filename} arrived damaged. Try again.`);
    }
  });
};
