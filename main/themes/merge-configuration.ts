/** Card themes that come with another computer's configuration. This computer keeps its own, so they are merged. */
import { randomUUID } from 'node:crypto';
import { pictureName } from '../../lib/common/themes/picture-names.ts';
import type { ImportedThemes } from '../../lib/common/transfer/answers.ts';
import { cleanDigital } from '../../lib/themes/digital-theme-format.ts';
import { byRole, PICTURES, pictureVersion } from '../../lib/themes/phone-pictures.ts';
import { paperPictureFrom, webpFrom } from '../../lib/themes/received-pictures.ts';
import {
  type CardTheme,
  CLASSIC_ID,
  clearMissingImages,
  IMAGE_SLOTS,
  type ImageSlot,
  normaliseTheme,
  uniqueThemeName,
  usedImageSlots,
} from '../../lib/vendor/card-theme/index.ts';
import { row, rows, run } from '../database/index.ts';
import { savedImages } from './change-themes.ts';
import { storedTheme, type ThemeRow, themeFromRow } from './stored-themes.ts';
import { cleanName, insertRecord, otherNames, type Pictures, putImage, writeTheme } from './write-themes.ts';

type Entry = Readonly<Record<string, unknown>>;

const isEntry = (value: unknown): value is Entry =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

/** The id a theme comes with; none for the built-in one, and for what was never a theme's. */
const incomingId = ({ id }: Entry): string | undefined => {
  const text = typeof id === 'string' ? id.slice(0, 80) : '';
  return text !== CLASSIC_ID && /^[\w-]+$/.test(text) ? text : undefined;
};

const bytesOf = (base64: string): Uint8Array | null => {
  try {
    return Uint8Array.fromBase64(base64);
  } catch {
    return null;
  }
};

const isPhoneSlot = (slot: ImageSlot) => PICTURES.some((picture) => picture.slot === slot);

const takePicture = (slot: ImageSlot, base64: string): Pictures[ImageSlot] => {
  const bytes = bytesOf(base64);
  if (!isPhoneSlot(slot)) return paperPictureFrom(bytes) ?? undefined;
  const data = webpFrom(bytes);
  return data ? { mime: 'image/webp', data, version: pictureVersion(data) } : undefined;
};

/** The pictures that may be kept, and the slots of those that may not. */
const takePictures = (images: unknown) => {
  const taken: Pictures = {};
  const dropped: ImageSlot[] = [];
  for (const image of Array.isArray(images) ? images.filter(isEntry) : []) {
    const slot = IMAGE_SLOTS.find((name) => name === image.slot);
    if (!slot || typeof image.data !== 'string') continue;
    const picture = takePicture(slot, image.data);
    if (picture) taken[slot] = picture;
    else dropped.push(slot);
  }
  return { taken, dropped };
};

const lookOf = (theme: CardTheme) => JSON.stringify({ ...theme, id: null, name: null });

const sameBytes = (one?: Uint8Array, other?: Uint8Array) => !!one && !!other && Buffer.compare(one, other) === 0;

/** Two computers that installed the same ready-made theme have it under two ids. */
const identicalThemeHere = (theme: CardTheme, pictures: Pictures): string | undefined => {
  const look = lookOf(theme);
  const slots = usedImageSlots(theme);
  const namesakes = rows<ThemeRow>('SELECT * FROM card_themes WHERE name = ?', theme.name);
  return namesakes.find((candidate) => {
    if (lookOf(themeFromRow(candidate)) !== look) return false;
    const saved = savedImages(candidate.id);
    return (
      Object.keys(saved).length === slots.length &&
      slots.every((slot) => sameBytes(pictures[slot]?.data, saved[slot]?.data))
    );
  })?.id;
};

const replaceTheme = (theme: CardTheme, pictures: Pictures) => {
  run('DELETE FROM card_theme_images WHERE theme_id = ?', theme.id);
  for (const slot of usedImageSlots(theme)) {
    const picture = pictures[slot];
    if (picture) putImage(theme.id, slot, picture);
  }
  writeTheme(theme);
};

/** Follows a mark to the theme that it means here; what it says of no theme of the library leaves the mark alone. */
const moveMark = (column: 'default_print_id' | 'active_digital_id', id: unknown, here: ReadonlyMap<string, string>) => {
  if (id !== null && typeof id !== 'string') return;
  const meant = id === null ? CLASSIC_ID : (here.get(id) ?? id);
  if (meant !== CLASSIC_ID && !row('SELECT 1 FROM card_themes WHERE id = ?', meant)) return;
  run(`UPDATE card_theme_state SET ${column} = ?`, meant === CLASSIC_ID ? null : meant);
};

/** Far more than any host has. Each name is held against all others, and nothing else runs meanwhile. */
const MOST_THEMES = 2000;

/** Runs inside the import's one transaction: whatever fails there leaves the themes as they were too. */
export const mergeConfiguration = (bundle: unknown): ImportedThemes => {
  if (!isEntry(bundle) || !Array.isArray(bundle.themes) || bundle.themes.length > MOST_THEMES) {
    throw new Error('The card themes in this file are damaged.');
  }
  const merged: ImportedThemes = { added: 0, updated: 0, alreadyHere: 0, dropped: [] };
  /** Where the theme of an incoming id is found here, if not under that id. */
  const here = new Map<string, string>();

  for (const entry of bundle.themes.filter(isEntry)) {
    const given = incomingId(entry);
    if (!given) continue;
    const record = isEntry(entry.theme) ? entry.theme : {};
    const name = cleanName(entry.name ?? record.name) || 'Imported theme';
    const { theme } = normaliseTheme({ ...record, id: given, name });
    if (!theme.id) {
      theme.id = here.get(given) ?? randomUUID();
      here.set(given, theme.id);
    }
    const { taken, dropped } = takePictures(entry.images);
    merged.dropped.push(...dropped.map((slot) => `${name}: ${pictureName(slot)}`));
    if (theme.digital) {
      theme.digital = cleanDigital(
        theme.digital,
        byRole(({ slot }) => slot in taken),
      );
    }
    clearMissingImages(theme, Object.keys(taken));

    const known = storedTheme(theme.id) !== undefined;
    const twin = known ? undefined : identicalThemeHere(theme, taken);
    if (twin) {
      here.set(given, twin);
      merged.alreadyHere += 1;
      continue;
    }
    theme.name = uniqueThemeName(theme.name, otherNames(theme.id));
    if (known) {
      replaceTheme(theme, taken);
      merged.updated += 1;
    } else {
      insertRecord(theme, taken);
      merged.added += 1;
    }
  }
  moveMark('default_print_id', bundle.defaultPrintId, here);
  moveMark('active_digital_id', bundle.activeDigitalId, here);
  return merged;
};
