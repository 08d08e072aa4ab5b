import { access, constants } from 'node:fs/promises';
import type { CardSettings } from '../../common/cards/settings.ts';
import { errorMessage } from '../../common/error-message.ts';
import { CARD_IMAGE_NAMES, cardImageType } from '../card-pictures.ts';
import type { CardPdfRenderer } from '../card-print.ts';
import type { CardDocument } from '../direct/card-fonts.ts';

type Settings = Pick<CardSettings, 'logo_image_file' | 'image_2_file' | 'header_font' | 'title_font' | 'artist_font'>;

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

/**
 * What is wrong with the files a deck needs, a line each. Asked before the host chooses where to save: a renderer that meets
 * such a file half way fails without a word that helps.
 */
export const checkCardAssets = async (
  document: CardDocument,
  settings: Settings,
  renderer: CardPdfRenderer,
): Promise<string[]> => {
  const problems: string[] = [];
  const pictures = [
    [CARD_IMAGE_NAMES.logo, settings.logo_image_file],
    [CARD_IMAGE_NAMES.image2, settings.image_2_file],
  ] as const;
  for (const [label, path] of pictures) {
    if (!path) continue;
    if (await failureOf(() => access(path))) problems.push(`${label} not found: ${path}`);
    else {
      const failure = await failureOf(() => openPicture(path, document, renderer));
      if (failure) problems.push(`${label} could not be read (${failure}): ${path}`);
    }
  }
  const fonts = [
    ['Header font', settings.header_font || 'Helvetica-Bold'],
    ['Title font', settings.title_font || 'Helvetica'],
    ['Artist font', settings.artist_font || 'Helvetica'],
  ] as const;
  for (const [label, font] of fonts) {
    const failure = await failureOf(() => document.font(font));
    if (failure) problems.push(`${label} could not be loaded (${failure}): ${font}`);
  }
  return problems;
};
