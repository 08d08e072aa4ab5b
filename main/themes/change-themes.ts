/** What the host changes in the theme library. A refusal is an error in the host's words, and leaves all as it was. */
import { DESIGNER_THEME_NAMES, designerThemes } from '../../lib/themes/designer-themes.ts';
import { cleanDigital } from '../../lib/themes/digital-theme-format.ts';
import { byRole, PICTURES, type PictureRole, pictureVersion } from '../../lib/themes/phone-pictures.ts';
import { paperPictureFrom, webpFrom } from '../../lib/themes/received-pictures.ts';
import {
  type CardTheme,
  CLASSIC_ID,
  classicCopy,
  normaliseTheme,
  PRINT_IMAGE_SLOTS,
  type PrintImageSlot,
  uniqueThemeName,
} from '../../lib/vendor/card-theme/index.ts';
import { run, transaction } from '../database/index.ts';
import { pendingSlot, phoneVersions, pickedSlots, storedTheme, themeImages } from './stored-themes.ts';
import { marks } from './theme-marks.ts';
import { cleanName, insertTheme, otherNames, type Pictures, putImage, writeTheme } from './write-themes.ts';

const BUILT_IN = 'Tavelo Classic is built in and cannot be changed. Duplicate it to make your own.';
export const GONE = 'That theme is no longer there.';

const refuseClassic = (id: string) => {
  if (id === CLASSIC_ID) throw new Error(BUILT_IN);
};

const ownTheme = (id: string): CardTheme => {
  refuseClassic(id);
  const theme = storedTheme(id);
  if (!theme) throw new Error(GONE);
  return theme;
};

/** The saved pictures of a theme. */
export const savedImages = (id: string): Pictures =>
  Object.fromEntries(Object.entries(themeImages(id)).filter(([slot]) => !slot.endsWith(':pending')));

/**
 * Saves the paper half; the phone half stays as it is stored. `pendingImages` names the slots whose newly picked picture is
 * kept. A theme that was deleted meanwhile becomes a new one, without the pictures that went with it.
 */
export const savePrint = ({
  theme: given,
  pendingImages = [],
}: {
  theme: unknown;
  pendingImages?: unknown;
}): CardTheme =>
  transaction(() => {
    const { theme } = normaliseTheme(given);
    refuseClassic(theme.id);
    theme.name = cleanName(theme.name) || 'Untitled theme';
    const stored = storedTheme(theme.id);
    if (!stored) return insertTheme({ ...theme, digital: null });

    theme.digital = stored.digital;
    theme.name = uniqueThemeName(theme.name, otherNames(theme.id));
    const images = themeImages(theme.id);
    for (const slot of pickedSlots(pendingImages)) {
      const picked = images[pendingSlot(slot)];
      if (picked) putImage(theme.id, slot, { ...picked, version: null });
    }
    run("DELETE FROM card_theme_images WHERE theme_id = ? AND slot LIKE '%:pending'", theme.id);
    return writeTheme(theme);
  });

/** Holds a paper picture that was picked, for the preview, until the theme is saved. */
export const stagePrintImage = (themeId: string, slot: string, bytes: unknown) => {
  if (!PRINT_IMAGE_SLOTS.includes(slot as PrintImageSlot)) throw new Error('Unknown image slot.');
  if (!storedTheme(themeId)) throw new Error('Save the theme before adding a picture to it.');
  const picture = paperPictureFrom(bytes);
  if (!picture) throw new Error('That file could not be used. Choose a JPEG or PNG picture.');
  putImage(themeId, pendingSlot(slot as PrintImageSlot), picture);
};

const newName = (id: string, given: unknown): string => {
  const name = cleanName(given);
  if (!name) throw new Error('A theme needs a name.');
  const taken = otherNames(id).some((other) => other.toLowerCase() === name.toLowerCase());
  if (taken) throw new Error(`There is already a theme called "${name}".`);
  return name;
};

/** A WebP to keep, null to take the picture away; left out, it stays. */
export type PhonePictureChanges = { readonly [Role in PictureRole]?: unknown };

const changePhonePictures = (id: string, pictures: PhonePictureChanges | null | undefined): boolean => {
  let changed = false;
  for (const { role, slot } of PICTURES) {
    const given = pictures?.[role];
    if (given === undefined) continue;
    changed = true;
    if (given === null) {
      run('DELETE FROM card_theme_images WHERE theme_id = ? AND slot = ?', id, slot);
      continue;
    }
    const data = webpFrom(given);
    if (!data) throw new Error('That picture could not be used. Choose a PNG or JPEG photograph or image.');
    putImage(id, slot, { mime: 'image/webp', data, version: pictureVersion(data) });
  }
  return changed;
};

export interface DigitalSave {
  id: string;
  name?: string;
  digital?: unknown;
  pictures?: PhonePictureChanges | null;
}

/** Saves the phone half, which the theme has from then on; the paper half stays as it is stored. */
export const saveDigital = ({ id, name, digital, pictures }: DigitalSave): { changedPicture: boolean } =>
  transaction(() => {
    const theme = ownTheme(id);
    const changedPicture = changePhonePictures(id, pictures);
    const versions = phoneVersions(id);
    const has = byRole(({ role }) => versions[role] !== null);
    theme.digital = cleanDigital(digital ?? theme.digital, has);
    if (name !== undefined) theme.name = newName(id, name);
    writeTheme(theme);
    return { changedPicture };
  });

/** A copy of a theme with both halves and its pictures; the built-in one becomes a new theme. */
export const duplicate = (id?: string, name?: unknown): CardTheme =>
  transaction(() => {
    const source = storedTheme(id);
    const copied = source ? `${source.name} copy` : 'New theme';
    const record = { ...(source ?? classicCopy()), name: typeof name === 'string' && name ? name : copied };
    return insertTheme(record, source && savedImages(source.id));
  });

export const remove = (id: string) =>
  transaction(() => {
    ownTheme(id);
    run('DELETE FROM card_theme_images WHERE theme_id = ?', id);
    run('DELETE FROM card_themes WHERE id = ?', id);
    run('UPDATE card_theme_state SET default_print_id = NULL WHERE default_print_id = ?', id);
    run('UPDATE card_theme_state SET active_digital_id = NULL WHERE active_digital_id = ?', id);
  });

/** The theme that new PDFs print with; the built-in one for anything that is not stored. */
export const setDefaultPrint = (id: string) => {
  run('UPDATE card_theme_state SET default_print_id = ?', storedTheme(id)?.id ?? null);
};

/** The theme that phones are sent, once it has a phone half. */
export const setActiveDigital = (id: string) => {
  if (id !== CLASSIC_ID && !storedTheme(id)) throw new Error(GONE);
  run('UPDATE card_theme_state SET active_digital_id = ?', id === CLASSIC_ID ? null : id);
};

/** Adds the ready-made looks, once on each computer; one whose name is taken is left out. */
export const addDesignerThemes = (): { added: string[]; skipped: string[] } =>
  transaction(() => {
    if (marks().designer_themes_added) return { added: [], skipped: [] };
    const taken = new Set(otherNames().map((name) => name.toLowerCase()));
    const wanted = designerThemes().filter(({ name }) => !taken.has(name.toLowerCase()));
    const added = wanted.map((theme) => insertTheme(theme).name);
    run('UPDATE card_theme_state SET designer_themes_added = 1');
    return { added, skipped: DESIGNER_THEME_NAMES.filter((name) => taken.has(name.toLowerCase())) };
  });
