/**
 * Themes on their way from computer to computer. Each way takes two calls with a page between them: no picture is decoded
 * here, and drawing a picture again is what makes it safe to keep.
 */

import { inHostsWords } from '../../lib/common/themes/picture-names.ts';
import { cleanDigital, deriveDigital } from '../../lib/themes/digital-theme-format.ts';
import { type ByRole, byRole, PICTURES, pictureVersion, storedPictureType } from '../../lib/themes/phone-pictures.ts';
import { paperPictureFrom, webpFrom } from '../../lib/themes/received-pictures.ts';
import {
  type CardTheme,
  classicCopy,
  PRINT_IMAGE_SLOTS,
  type PrintImageSlot,
  packThemeFile,
  type ThemeImages,
  unpackThemeFile,
} from '../../lib/vendor/card-theme/index.ts';
import { transaction } from '../database/index.ts';
import { full, phoneVersions, storedTheme, themeImages } from './stored-themes.ts';
import { insertTheme, type Pictures } from './write-themes.ts';

type PhonePictures = Partial<ByRole<Uint8Array>>;

/** Pictures that a page made, or did not; nothing about them is believed. */
type FromPage<Name extends string> = { readonly [Each in Name]?: unknown } | null | undefined;

/** The phone pictures of a theme, for a page to make PNG or JPEG files of. */
export const exportPictures = (id: string): PhonePictures => {
  const pictures = full(id)?.pictures;
  return Object.fromEntries(PICTURES.flatMap(({ role }) => (pictures?.[role] ? [[role, pictures[role]]] : [])));
};

/** A theme as the text of a file, with what the file could not take along. */
export const exportText = (id: string, phonePictures: FromPage<keyof PhonePictures>) => {
  const theme = storedTheme(id) ?? classicCopy();
  const stored = themeImages(theme.id);
  const images: ThemeImages = {};
  const problems: string[] = [];
  for (const slot of PRINT_IMAGE_SLOTS) {
    const image = stored[slot];
    if (image) images[slot] = image;
  }
  if (theme.digital) {
    const versions = phoneVersions(theme.id);
    for (const { role, slot } of PICTURES) {
      if (versions[role] === null) continue;
      const picture = paperPictureFrom(phonePictures?.[role]);
      if (picture) images[slot] = picture;
      else problems.push(`${slot} image`);
    }
    theme.digital = cleanDigital(
      theme.digital,
      byRole(({ slot }) => slot in images),
    );
  }
  return { name: theme.name, text: packThemeFile(theme, images), problems: inHostsWords(problems) };
};

/** Reads a file and writes nothing. The pictures are for a page to draw again; one that claims a huge size is not handed on. */
export const peekImport = (text: string) => {
  const { theme, images } = unpackThemeFile(text);
  const pictures = Object.fromEntries(
    PRINT_IMAGE_SLOTS.flatMap((slot) => {
      const data = images[slot]?.data;
      return data && storedPictureType(data) ? [[slot, data]] : [];
    }),
  ) as Partial<Record<PrintImageSlot, Uint8Array>>;
  const phonePictures = Object.fromEntries(
    PICTURES.flatMap(({ role, slot }) => {
      const data = images[slot]?.data;
      return data && storedPictureType(data) ? [[role, data]] : [];
    }),
  ) as PhonePictures;
  return { name: theme.name, pictures, phonePictures };
};

/** A file as a new theme, with the pictures that a page made of the file's own. */
export const importText = (
  text: string,
  pictures: FromPage<PrintImageSlot>,
  phonePictures: FromPage<keyof PhonePictures>,
): { theme: CardTheme; problems: string[] } => {
  const { theme, images, problems } = unpackThemeFile(text);
  const taken: Pictures = {};
  for (const slot of PRINT_IMAGE_SLOTS.filter((name) => images[name])) {
    const picture = paperPictureFrom(pictures?.[slot]);
    if (picture) taken[slot] = picture;
    else problems.push(`${slot} image`);
  }
  if (theme.digital) {
    for (const { role, slot } of PICTURES.filter((picture) => images[picture.slot])) {
      const data = webpFrom(phonePictures?.[role]);
      if (data) taken[slot] = { mime: 'image/webp', data, version: pictureVersion(data) };
      else problems.push(`${slot} image`);
    }
    theme.digital = cleanDigital(
      theme.digital,
      byRole(({ slot }) => slot in taken),
    );
  }
  return { theme: transaction(() => insertTheme(theme, taken)), problems: inHostsWords(problems) };
};

/** What a phone half would be that looks like the paper half, with the pictures for a page to make small. Writes nothing. */
export const matchPaper = (id: string) => {
  const { id: themeId, print } = storedTheme(id) ?? classicCopy();
  const images = themeImages(themeId);
  const usable = (slot: PrintImageSlot | null) => {
    const data = slot && images[slot]?.data;
    return data && storedPictureType(data) ? data : null;
  };
  const page = usable(print.card.image);
  return {
    digital: deriveDigital({ ...print, card: { ...print.card, image: page && print.card.image } }),
    pictures: { page, card: null, logo: usable(print.logo.image) },
  };
};
