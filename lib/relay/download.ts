/*
 * Follows redirects by hand, calling itself for each new address, and opens the target file only
 * once a 200 answer with a body has come.
 */
import { createWriteStream } from 'node:fs';
import { Readable } from 'node:stream';
import { pipeline } from 'node:stream/promises';
import type { ReadableStream } from 'node:stream/web';

const MOST_REDIRECTS = 5;

/** Fetches a file, and follows where it is sent as long as that is no less safe. */
export const download = async (address: string, file: string, redirects = 0): Promise<void> => {
  // With automatic following, the checks below would never see the addresses in between.
  const response = await fetch(address, { redirect: 'manual' });
  const location = response.headers.get('location');
  if (response.status >= 300 && response.status < 400 && location) {
    // An unread body can keep its connection occupied.
    await response.body?.cancel();
    const next = new URL(location, address);
    // `redirects` counts those already followed: five are allowed, and the sixth throws.
    if (redirects === MOST_REDIRECTS) throw new Error('Failed to download: too many redirects');
    if (address.startsWith('https:') && next.protocol !== 'https:') {
      throw new Error('Failed to download: redirected to an address that is not secure');
    }
    console.log('Redirecting to:', next.href);
    return download(next.href, file, redirects + 1);
  }
  if (response.status !== 200 || !response.body) {
    await response.body?.cancel();
    throw new Error(`Failed to download: Status ${response.status}`);
  }
  await pipeline(Readable.fromWeb(response.body as ReadableStream), createWriteStream(file));
};
