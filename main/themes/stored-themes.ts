import { cleanDigital, defaultDigital } from '../../lib/themes/digital-theme-format.ts';
import { type ByRole, byRole, isWebp, PICTURES } from '../../lib/themes/phone-pictures.ts';
import { type ThemeRow, themeFromRow } from '../../lib/themes/theme-row.ts';
import {
  type CardTheme,
  CLASSIC_ID,
  type DigitalHalf,
  PRINT_IMAGE_SLOTS,
  type PrintImageSlot,
  TAVELO_CLASSIC,
} from '../../lib/vendor/card-theme/index.ts';
import { row, rows, untilNextWrite } from '../database/index.ts';

export { type ThemeRow, themeFromRow };

/** The stored theme with this id; undefined for the built-in one, which is no row. */
export const storedTheme = (id: string | null | undefined): CardTheme | undefined => {
  const found = id && id !== CLASSIC_ID && row<ThemeRow>('SELECT * FROM card_themes WHERE id = ?', id);
  return found ? themeFromRow(found) : undefined;
};

/** A paper picture picked in an editor and not saved yet waits under this name. */
export const pendingSlot = (slot: PrintImageSlot) => `${slot}:pending` as const;

export const pickedSlots = (slots: unknown): PrintImageSlot[] =>
  Array.isArray(slots) ? slots.filter((slot) => PRINT_IMAGE_SLOTS.includes(slot)) : [];

export interface StoredImage {
  mime: string;
  data: Uint8Array;
  version: string | null;
}

/** Every picture of a theme by slot, those that wait for a save included. */
export const themeImages = (themeId: string | null | undefined): Partial<Record<string, StoredImage>> => {
  if (!themeId || themeId === CLASSIC_ID) return {};
  const images = rows<StoredImage & { slot: string }>(
    'SELECT slot, mime, data, version FROM card_theme_images WHERE theme_id = ?',
    themeId,
  );
  return Object.fromEntries(images.map(({ slot, ...image }) => [slot, image]));
};

/** Of one theme, the one that is worked on. */
const readImages = untilNextWrite(() => ({ themeId: '', bySlot: new Map<string, StoredImage | undefined>() }));

/**
 * One picture of a theme, the same bytes each time until something is written: a preview wants them at every change of a
 * colour, and to read megabytes holds up the core.
 */
export const themeImage = (themeId: string, slot: string): StoredImage | undefined => {
  const read = readImages();
  if (read.themeId !== themeId) {
    read.themeId = themeId;
    read.bySlot.clear();
  }
  if (!read.bySlot.has(slot)) {
    const sql = 'SELECT mime, data, version FROM card_theme_images WHERE theme_id = ? AND slot = ?';
    read.bySlot.set(slot, row<StoredImage>(sql, themeId, slot));
  }
  return read.bySlot.get(slot);
};

/** The versions of a theme's phone pictures, without reading a picture. */
export const phoneVersions = (themeId: string | null | undefined): ByRole<string | null> => {
  const found =
    themeId && themeId !== CLASSIC_ID
      ? rows<{ slot: string; version: string | null }>(
          `SELECT slot, version FROM card_theme_images
           WHERE theme_id = ? AND slot IN (${PICTURES.map(() => '?').join(', ')})`,
          themeId,
          ...PICTURES.map(({ slot }) => slot),
        )
      : [];
  return byRole(({ slot }) => found.find((image) => image.slot === slot)?.version ?? null);
};

/** A theme's phone side without its pictures. */
export interface PhoneSide {
  id: string;
  name: string;
  builtIn: boolean;
  hasDigital: boolean;
  digital: DigitalHalf;
  versions: ByRole<string | null>;
}

export const phoneSideOf = ({ id, name, digital }: CardTheme): PhoneSide => {
  const versions = phoneVersions(id);
  const has = byRole(({ role }) => versions[role] !== null);
  return { id, name, builtIn: false, hasDigital: digital !== null, digital: cleanDigital(digital, has), versions };
};

export const light = (id: string): PhoneSide | null => {
  if (id === CLASSIC_ID) {
    const versions = byRole(() => null);
    return { id, name: TAVELO_CLASSIC.name, builtIn: true, hasDigital: false, digital: defaultDigital(), versions };
  }
  const theme = storedTheme(id);
  return theme ? phoneSideOf(theme) : null;
};

/** A theme's phone side with the bytes of its pictures. */
export const full = (id: string): (PhoneSide & { pictures: ByRole<Uint8Array | null> }) | null => {
  const side = light(id);
  if (!side) return null;
  const bytesOf = ({ role, slot }: (typeof PICTURES)[number]) => {
    const data = side.versions[role] === null ? null : themeImage(id, slot)?.data;
    return isWebp(data) ? data : null;
  };
  return { ...side, pictures: byRole(bytesOf) };
};
