import { access, constants } from 'node:fs/promises';
import type { CardSettings } from '../../common/cards/settings.ts';
import { errorMessage } from '../../common/error-message.ts';
import { CARD_IMAGE_NAMES, cardImageType } from '../card-pictures.ts';
import type { CardPdfRenderer } from '../card-print.ts';
import type { CardDocument } from '../direct/card-fonts.ts';

const failureOf = async (attempt: () => unknown): Promise<string | undefined> => {
  try {
    await attempt();
    return undefined;
  } catch (error) {
    return errorMessage(error);
  }
};

/** A picture is fit to print if the renderer can show it: the page knows more types than the direct drawing. */
const openPicture = (path: string, document: CardDocument, renderer: CardPdfRenderer) => {
  if (renderer === 'direct') return (document as CardDocument & { openImage(path: string): unknown }).openImage(path);
  if (!cardImageType(path)) throw new Error('pictures of this type cannot be printed');
  return access(path, constants.R_OK);
};

const PICTURES = [
  [CARD_IMAGE_NAMES.logo, 'logo_image_file'],
  [CARD_IMAGE_NAMES.image2, 'image_2_file'],
] as const;

/** The settings without the pictures that the renderer cannot show, and a line about each of those, by its column. */
export const withoutLostPictures = async (document: CardDocument, stored: CardSettings, renderer: CardPdfRenderer) => {
  const settings = { ...stored };
  const lost = new Map<(typeof PICTURES)[number][1], string>();
  for (const [label, column] of PICTURES) {
    const path = stored[column];
    if (!path) continue;
    const gone = await failureOf(() => access(path));
    const failure = gone ?? (await failureOf(() => openPicture(path, document, renderer)));
    if (!failure) continue;
    lost.set(column, gone ? `${label} not found: ${path}` : `${label} could not be read (${failure}): ${path}`);
    settings[column] = null;
  }
  return { settings, lost };
};
