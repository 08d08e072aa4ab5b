/** The steps that every change of the theme library is made of. Each runs inside the caller's transaction. */
import { randomUUID } from 'node:crypto';
import {
  type CardTheme,
  clearMissingImages,
  type ImageSlot,
  MAX_NAME,
  normaliseTheme,
  TAVELO_CLASSIC,
  THEME_VERSION,
  uniqueThemeName,
  usedImageSlots,
} from '../../lib/vendor/card-theme/index.ts';
import { insertRow, rows, run } from '../database/index.ts';
import type { StoredImage } from './stored-themes.ts';

export type Pictures = Partial<Record<ImageSlot, Pick<StoredImage, 'mime' | 'data'> & { version?: string | null }>>;

const CONTROL = /\p{Cc}/gu;

/** A theme's name as it is kept; empty when nothing is left of it. */
export const cleanName = (name: unknown): string =>
  String(name ?? '')
    .replace(CONTROL, ' ')
    .trim()
    .slice(0, MAX_NAME);

/** The names that a theme may not take, besides its own. */
export const otherNames = (id?: string): string[] => [
  TAVELO_CLASSIC.name,
  ...rows<{ name: string }>('SELECT name FROM card_themes WHERE id IS NOT ?', id ?? null).map(({ name }) => name),
];

export const putImage = (
  themeId: string,
  slot: string,
  { mime, data, version = null }: NonNullable<Pictures[ImageSlot]>,
) =>
  run(
    'INSERT OR REPLACE INTO card_theme_images (theme_id, slot, mime, data, version) VALUES (?, ?, ?, ?, ?)',
    themeId,
    slot,
    mime,
    data,
    version,
  );

const savedSlots = (themeId: string): string[] =>
  rows<{ slot: string }>(
    "SELECT slot FROM card_theme_images WHERE theme_id = ? AND slot NOT LIKE '%:pending'",
    themeId,
  ).map(({ slot }) => slot);

/** Writes a stored theme over its row. A picture that it does not point at any more goes. */
export const writeTheme = (theme: CardTheme): CardTheme => {
  const saved = savedSlots(theme.id);
  clearMissingImages(theme, saved);
  run(
    'UPDATE card_themes SET name = ?, json = ?, format_version = ?, updated_at = ? WHERE id = ?',
    theme.name,
    JSON.stringify(theme),
    THEME_VERSION,
    Date.now(),
    theme.id,
  );
  const used: readonly string[] = usedImageSlots(theme);
  for (const slot of saved.filter((name) => !used.includes(name))) {
    run('DELETE FROM card_theme_images WHERE theme_id = ? AND slot = ?', theme.id, slot);
  }
  return theme;
};

/** Inserts a theme as given, with those of the pictures that it points at. */
export const insertRecord = (theme: CardTheme, pictures: Pictures): CardTheme => {
  const now = Date.now();
  insertRow('card_themes', {
    id: theme.id,
    name: theme.name,
    format_version: THEME_VERSION,
    json: JSON.stringify(theme),
    created_at: now,
    updated_at: now,
  });
  for (const slot of usedImageSlots(theme)) {
    const picture = pictures[slot];
    if (picture) putImage(theme.id, slot, picture);
  }
  return theme;
};

/** Inserts a new theme: with an id of its own and a name that no other has. */
export const insertTheme = (
  record: Pick<CardTheme, 'name' | 'print' | 'digital'>,
  pictures: Pictures = {},
): CardTheme => {
  const name = uniqueThemeName(cleanName(record.name) || 'New theme', otherNames());
  const { theme } = normaliseTheme({ ...record, id: randomUUID(), name });
  return insertRecord(clearMissingImages(theme, Object.keys(pictures)), pictures);
};
