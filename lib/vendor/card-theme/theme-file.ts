import { cleanText, isRecord } from './fields.ts';
import { parseForeignJson } from './foreign-json.ts';
import { MAX_IMAGE_BYTES, MAX_THEME_FILE_BYTES, sniffImage } from './pictures.ts';
import {
  type CardTheme,
  clearMissingImages,
  IMAGE_SLOTS,
  type ImageSlot,
  MAX_NAME,
  normaliseTheme,
  THEME_FORMAT,
  THEME_VERSION,
  usedImageSlots,
} from './theme.ts';

export interface ThemeImage {
  mime: string;
  data: Uint8Array;
}

export type ThemeImages = Partial<Record<ImageSlot, ThemeImage>>;

/** Room for " (99999)" or so after a name that is as long as a name may be. */
const NUMBERED_NAME = MAX_NAME - 6;

/** The text of a `.tavelotheme` file: the theme, and those of its pictures that are given. */
export const packThemeFile = (input: unknown, images: ThemeImages = {}): string => {
  const { theme } = normaliseTheme(input);
  const packed: Partial<Record<ImageSlot, { mime: string; data: string }>> = {};
  for (const slot of usedImageSlots(theme)) {
    const image = images[slot];
    if (image?.data.length) packed[slot] = { mime: image.mime, data: image.data.toBase64() };
  }
  return JSON.stringify({ ...theme, images: packed }, null, 2);
};

const bytesOf = (base64: string): Uint8Array | null => {
  try {
    return Uint8Array.fromBase64(base64);
  } catch {
    return null;
  }
};

const readImage = (entry: unknown): ThemeImage | null => {
  const text = isRecord(entry) ? entry.data : undefined;
  if (typeof text !== 'string' || !/^[A-Za-z0-9+/=\s]*$/.test(text)) return null;
  const data = bytesOf(text);
  const mime = sniffImage(data);
  return data && mime && data.length <= MAX_IMAGE_BYTES ? { mime, data } : null;
};

const parseThemeFile = (text: unknown): Record<string, unknown> => {
  if (typeof text !== 'string' || text.length > 1.4 * MAX_THEME_FILE_BYTES) {
    throw new Error('This file is too large to be a card theme.');
  }
  let file: unknown;
  try {
    file = parseForeignJson(text);
  } catch {
    // Told below: what is not JSON is no theme either.
  }
  if (!isRecord(file) || file.format !== THEME_FORMAT || !Number.isInteger(file.version) || Number(file.version) < 1) {
    throw new Error('This file is not a card theme.');
  }
  if (Number(file.version) > THEME_VERSION) {
    throw new Error('This theme was made by a newer version of the app. Update the app to use it.');
  }
  return file;
};

/**
 * Reads a theme file. What is no theme fails with a sentence for the host; bad values and pictures of a theme are replaced
 * or dropped and named in `problems`. No picture is decoded: test a declared size before a page does.
 */
export const unpackThemeFile = (text: unknown): { theme: CardTheme; images: ThemeImages; problems: string[] } => {
  const file = parseThemeFile(text);
  const { theme, problems } = normaliseTheme(file);
  const used = usedImageSlots(theme);
  const images: ThemeImages = {};
  for (const slot of IMAGE_SLOTS.filter((name) => used.includes(name))) {
    const image = readImage(isRecord(file.images) ? file.images[slot] : undefined);
    if (image) images[slot] = image;
    else problems.push(`${slot} image`);
  }
  return { theme: clearMissingImages(theme, Object.keys(images)), images, problems };
};

/** The name, numbered where another theme has it; names differing only in case are one. */
export const uniqueThemeName = (name: string, taken: readonly string[]): string => {
  const used = new Set(taken.map((other) => other.toLowerCase()));
  if (!used.has(name.toLowerCase())) return name;
  const base = cleanText(name.replace(/\s+\(\d+\)$/, ''), NUMBERED_NAME);
  let number = 2;
  while (used.has(`${base} (${number})`.toLowerCase())) number += 1;
  return `${base} (${number})`;
};
