/** How a release is made known: a short record of it in the feed, and beside it the signature by which copies out there trust it. */
import { type KeyObject, sign, verify } from 'node:crypto';

export interface Release {
  readonly version: string;
  readonly releaseDate: string;
  /** The name of its archive, which lies in the same folder. */
  readonly file: string;
  readonly size: number;
  readonly sha256: string;
}

export const RECORD = 'latest.json';
export const SIGNATURE = 'latest.json.sig';

/** Three numbers, so that any two can be told which is newer. */
export const isVersion = (text: unknown): text is string => typeof text === 'string' && /^\d+\.\d+\.\d+$/.test(text);

export const signRecord = (record: Buffer, privateKey: KeyObject): string =>
  sign(null, record, privateKey).toString('base64');

/** `publicKey` is the other half as PEM. */
export const isSigned = (record: Buffer, signature: string, publicKey: string): boolean =>
  verify(null, record, publicKey, Buffer.from(signature, 'base64'));
