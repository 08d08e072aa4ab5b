import { createHash } from 'node:crypto';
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
  /** Called with the length of each part that has arrived. */
  readonly onBytes: (length: number) => void;
  readonly signal: AbortSignal;
}

/**
 * The parts of a file as they arrive. It fails at the latest after the last one, with a message for the host, unless all of them
 * together are the file.
 */
export async function* downloaded({ file, onBytes, signal }: Download): AsyncGenerator<Uint8Array> {
  const { url, filename, size, sha256 } = file;
  // Only the store itself is asked: a redirection could lead anywhere, and a venue's sign-in page is one.
  const answer = () => patientFetch(fetch, url, SILENCE_MS, { redirect: 'error', signal });
  const digest = createHash('sha256');
  let count = 0;
  for await (const part of received(file, answer)) {
    count += part.length;
    if (count > size) throw new Error(`${filename} is larger than expected.`);
    digest.update(part);
    onBytes(part.length);
    yield part;
  }
  if (count !== size || digest.digest('hex') !== sha256) throw new Error(`${filename} arrived damaged. Try again.`);
}
