import { readFile, stat } from 'node:fs/promises';
import { join } from 'node:path';
import type { PageFonts } from '../../vendor/card-page/index.ts';
import { CARD_FONT_FILES, FONTS_DIR } from '../fonts/font-files.ts';

const MOST_KEPT = 16;

/** By path. A theme's preview asks for the same pictures at every change. */
const kept = new Map<string, { stamp: string; bytes: Uint8Array }>();

/** How a card page is given a font or a picture. */
export type AddressOf = (type: string, bytes: Uint8Array) => string | Promise<string>;

export const bytesDataUrl = (type: string, bytes: Uint8Array): string =>
  `data:${type};base64,${Buffer.from(bytes.buffer, bytes.byteOffset, bytes.byteLength).toString('base64')}`;

/** A file's content: the same array until its size or time has changed. */
export const fileBytes = async (path: string): Promise<Uint8Array> => {
  const { size, mtimeMs } = await stat(path);
  const stamp = [size, mtimeMs].join(':');
  const known = kept.get(path);
  if (known?.stamp === stamp) return known.bytes;
  const bytes = await readFile(path);
  if (kept.size > MOST_KEPT) kept.clear();
  kept.set(path, { stamp, bytes });
  return bytes;
};

/** The faces on every page that cards are printed or previewed on. */
export const cardFonts = async (addressOf: AddressOf): Promise<Required<PageFonts>> => {
  const fontUrl = async (file: string) => addressOf('font/ttf', await fileBytes(join(FONTS_DIR, file)));
  return { regular: await fontUrl(CARD_FONT_FILES.Helvetica), bold: await fontUrl(CARD_FONT_FILES['Helvetica-Bold']) };
};
