import { readFile, stat } from 'node:fs/promises';
import { join } from 'node:path';
import type { PageFonts } from '../../vendor/card-page/index.ts';
import { CARD_FONT_FILES, FONTS_DIR } from '../fonts/font-files.ts';

const MOST_KEPT = 16;

/** By path. A theme's preview asks for the same pictures at every change. */
const kept = new Map<string, { stamp: string; url: string }>();

export const bytesDataUrl = (type: string, bytes: Uint8Array): string =>
  `data:${type};base64,${Buffer.from(bytes.buffer, bytes.byteOffset, bytes.byteLength).toString('base64')}`;

/** A file as a data URL, read again only once its size or time has changed. */
export const fileDataUrl = async (path: string, type: string): Promise<string> => {
  const { size, mtimeMs } = await stat(path);
  const stamp = [type, size, mtimeMs].join(':');
  const known = kept.get(path);
  if (known?.stamp === stamp) return known.url;
  const url = bytesDataUrl(type, await readFile(path));
  if (kept.size > MOST_KEPT) kept.clear();
  kept.set(path, { stamp, url });
  return url;
};

const fontUrl = async (file: string) => bytesDataUrl('font/ttf', await readFile(join(FONTS_DIR, file)));

let fonts: Required<PageFonts> | undefined;

/** The faces on every page that cards are printed or previewed on; read once. */
export const cardFonts = async (): Promise<Required<PageFonts>> => {
  fonts ??= {
    regular: await fontUrl(CARD_FONT_FILES.Helvetica),
    bold: await fontUrl(CARD_FONT_FILES['Helvetica-Bold']),
  };
  return fonts;
};
