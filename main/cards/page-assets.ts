/*
 * Collects the fonts and pictures of a card page and turns each into an address that the page can
 * use. Pictures come from three places: the database for a theme, the host's files for the
 * settings, and the application folder for the standard free square. A source that has nothing
 * yields undefined, which lets the next one take its turn or leaves the picture out.
 */
import { join } from 'node:path';
import { cardImageType } from '../../lib/cards/card-pictures.ts';
import { type AddressOf, bytesDataUrl, cardFonts, fileBytes } from '../../lib/cards/html/data-urls.ts';
import type { CardSettings } from '../../lib/common/cards/settings.ts';
import { fileExists } from '../../lib/files/file-exists.ts';
import type { PageFonts, PageImages } from '../../lib/vendor/card-page/index.ts';
import type { CardTheme, PrintImageSlot } from '../../lib/vendor/card-theme/index.ts';
import { applicationFolder } from '../shell/paths.ts';
import { CLASSIC_ID, pendingSlot, themeImage } from '../themes/index.ts';

export const FREE_SPACE_PICTURE = join(applicationFolder, 'assets', 'free-space-image.png');

interface AssetOptions {
  /** The slots whose picked picture is shown although it is not saved yet. */
  pending?: readonly PrintImageSlot[];
  /**
   * Turns a type and bytes into the address written in the page. Previews pass one that writes a
   * short name in place of the data.
   */
  addressOf?: AddressOf;
}

/** Everything a card page shows, as data unless `addressOf` says otherwise: it reads no file itself. A theme's own pictures go before those of the settings. */
export const cardHtmlAssets = async (
  settings: Pick<CardSettings, 'logo_image_file' | 'image_2_file'>,
  theme: CardTheme,
  { pending = [], addressOf = bytesDataUrl }: AssetOptions = {},
): Promise<{ fonts: PageFonts; images: PageImages }> => {
  // A slot listed as pending but without a picked picture falls back to the saved one.
  const ofTheme = (slot: PrintImageSlot) => {
    const picked = pending.includes(slot) ? themeImage(theme.id, pendingSlot(slot)) : undefined;
    const picture = picked ?? themeImage(theme.id, slot);
    return picture && addressOf(picture.mime, picture.data);
  };
  // The type is worked out from the path, and a file without a known picture type is treated like
  // a missing one.
  const ofSettings = async (path: string | null) => {
    const type = path && (await fileExists(path)) && cardImageType(path);
    return type ? addressOf(type, await fileBytes(path)) : undefined;
  };
  const { logo, card, free } = theme.print;
  // Other themes get no standard picture, so their free square is left to the page.
  const standardFree = async () =>
    theme.id === CLASSIC_ID && (await fileExists(FREE_SPACE_PICTURE))
      ? addressOf('image/png', await fileBytes(FREE_SPACE_PICTURE))
      : undefined;

  // The theme's own field decides first: a stored picture is not even looked up while the theme
  // names none.
  return {
    fonts: await cardFonts(addressOf),
    images: {
      logo: (logo.image && (await ofTheme('logo'))) || (await ofSettings(settings.logo_image_file)),
      image2: await ofSettings(settings.image_2_file),
      cardBg: card.image ? await ofTheme('cardBg') : undefined,
      freeSpace: (free.image && (await ofTheme('freeSpace'))) || (await standardFree()),
    },
  };
};
