/** The small copy of the card logo that phones are shown. A console page makes it, once for each file. */
import { readFileSync, statSync } from 'node:fs';
import { extname } from 'node:path';
import { isWebp } from '../../lib/themes/phone-pictures.ts';
import type { Picture } from '../../lib/vendor/relay-host/index.ts';
import { row, run } from '../database/index.ts';

const MAX_SOURCE_BYTES = 40 * 1024 * 1024;
const LONGEST_KEY = 2048;
/** Any other logo goes to phones as it is: a GIF may move, and a copy would keep one frame. */
const CONVERTED = new Set(['.png', '.jpg', '.jpeg', '.webp']);

/** The logo that Card Settings name. */
export const cardLogoFile = (): string | null =>
  row<{ file: string | null }>('SELECT logo_image_file AS file FROM card_generation_settings LIMIT 1')?.file || null;

/** Tells this state of the file from any other; null for a file of which no copy is made. */
const keyOf = (filePath: string | null): string | null => {
  if (!filePath || !CONVERTED.has(extname(filePath).toLowerCase())) return null;
  try {
    const file = statSync(filePath);
    const usable = file.isFile() && file.size > 0 && file.size <= MAX_SOURCE_BYTES;
    return usable ? [filePath, file.size, Math.round(file.mtimeMs)].join('|') : null;
  } catch {
    return null;
  }
};

const stored = () => row<{ source_key: string | null; webp: Uint8Array | null }>('SELECT * FROM phone_logo');

/** The logo file that a copy is to be made of; null when there is none, or it has been tried. */
export const wanted = (filePath: string | null): { key: string; bytes: Uint8Array } | null => {
  const key = keyOf(filePath);
  return filePath && key && key !== stored()?.source_key ? { key, bytes: readFileSync(filePath) } : null;
};

/** Keeps the copy that was made for `key`, or notes with null that none could be made. False when it is refused. */
export const store = (key: unknown, bytes: unknown): boolean => {
  if (typeof key !== 'string' || !key || key.length > LONGEST_KEY) return false;
  if (bytes && !(bytes instanceof Uint8Array && isWebp(bytes))) return false;
  const size = Number(key.split('|').at(-2));
  // One that is no smaller gains nothing: the file itself goes, and is not tried again.
  const copy = bytes instanceof Uint8Array && bytes.byteLength < size ? bytes : null;
  run('UPDATE phone_logo SET source_key = ?, webp = ?', key, copy);
  return true;
};

/** The copy of the file as it is now, for the relay. */
export const forRelay = (filePath: string | null): Picture | null => {
  const key = keyOf(filePath);
  const copy = key ? stored() : undefined;
  return copy?.source_key === key && isWebp(copy?.webp) ? { contentType: 'image/webp', data: copy.webp } : null;
};
