import { createCipheriv, createDecipheriv, randomBytes } from 'node:crypto';
import { existsSync, readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { writeWhole } from '../../lib/files/write-whole.ts';
import { userDataPath } from './paths.ts';

const ALGORITHM = 'aes-256-gcm';
const KEY_LENGTH = 32;
const IV_LENGTH = 12;
const TAG_LENGTH = 16;

/** The system's own safe for the user who is logged in. */
const keyFromSystem = (): Buffer | undefined => {
  try {
    const { Entry } = createRequire(import.meta.url)('@napi-rs/keyring') as typeof import('@napi-rs/keyring');
    const entry = new Entry('Tavelo Bingo', 'stored secrets');
    const kept = Buffer.from(entry.getPassword() ?? '', 'base64');
    if (kept.length === KEY_LENGTH) return kept;
    const key = randomBytes(KEY_LENGTH);
    entry.setPassword(key.toString('base64'));
    return key;
  } catch {
    return undefined;
  }
};

/** Where the system has no such safe: a file of this user's alone, outside the database and its backups. */
const keyFile = userDataPath('secrets.key');

const keyFromFile = (): Buffer => {
  console.log('No password safe of the system: the key to what is stored encrypted is in the file secrets.key.');
  try {
    const kept = readFileSync(keyFile);
    if (kept.length === KEY_LENGTH) return kept;
    console.warn('The file secrets.key holds no key; it gets a new one.');
  } catch {
    // There is none that can be read.
  }
  const key = randomBytes(KEY_LENGTH);
  writeWhole(keyFile, key, { mode: 0o600 });
  return key;
};

/**
 * A key that was once put into the file stays the right one. On Linux the system's safe can refuse a key and yet hand it out
 * later, to another run.
 */
const findKey = (): Buffer => (!existsSync(keyFile) && keyFromSystem()) || keyFromFile();

let key: Buffer | undefined;
const secretKey = (): Buffer => {
  key ??= findKey();
  return key;
};

/** Text that only this user on this computer can read again, as base64. */
export const encryptString = (text: string): string => {
  const iv = randomBytes(IV_LENGTH);
  const cipher = createCipheriv(ALGORITHM, secretKey(), iv);
  const encrypted = Buffer.concat([cipher.update(text, 'utf8'), cipher.final()]);
  return Buffer.concat([iv, cipher.getAuthTag(), encrypted]).toString('base64');
};

/** Null for a text that was encrypted elsewhere, or not at all. */
export const decryptString = (stored: string): string | null => {
  try {
    const bytes = Buffer.from(stored, 'base64');
    const decipher = createDecipheriv(ALGORITHM, secretKey(), bytes.subarray(0, IV_LENGTH));
    decipher.setAuthTag(bytes.subarray(IV_LENGTH, IV_LENGTH + TAG_LENGTH));
    return decipher.update(bytes.subarray(IV_LENGTH + TAG_LENGTH), undefined, 'utf8') + decipher.final('utf8');
  } catch {
    return null;
  }
};
