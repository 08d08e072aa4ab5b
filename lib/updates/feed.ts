/** Asks the feed for its newest release, and believes nothing that the maker has not signed. */
import { patientFetch } from '../http/patient-fetch.ts';
import { readCapped } from '../http/read-capped.ts';
import { isSafeAddress } from '../http/safe-address.ts';
import { isSigned, isVersion, RECORD, type Release, SIGNATURE } from './release.ts';

const SILENCE_MS = 30_000;
const MOST_BYTES = 64 * 1024;

export interface Feed {
  /** The folder of the record, with a slash at its end. */
  readonly url: string;
  /** The maker's public key, as PEM. */
  readonly key: string;
}

const unreachable = (cause?: unknown) =>
  new Error('New versions cannot be looked up. Check your internet connection and try again.', { cause });

const read = async (address: string): Promise<Buffer> => {
  const answer = await patientFetch(fetch, address, SILENCE_MS, { redirect: 'error' }).catch((error) => {
    throw unreachable(error);
  });
  if (answer.ok) {
    return await readCapped(answer, MOST_BYTES).catch((error) => {
      throw unreachable(error);
    });
  }
  await answer.body?.cancel();
  throw new Error(`New versions cannot be looked up (${answer.status}). Try again later.`);
};

export const newestRelease = async ({ url, key }: Feed): Promise<Release> => {
  if (!isSafeAddress(url)) throw new Error('UPDATE_FEED_URL is not a safe address: it has to begin with https://');
  const [record, signature] = await Promise.all([read(url + RECORD), read(url + SIGNATURE)]);
  if (!isSigned(record, signature.toString(), key)) {
    throw new Error('The newest version is not signed by its maker, so it was refused.');
  }
  const release: Release = JSON.parse(record.toString());
  if (!isVersion(release.version)) throw new Error(`The newest version has no proper number: ${release.version}`);
  return release;
};
