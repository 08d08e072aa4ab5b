/*
 * Turns a deck into a PDF in one of two ways. `printCardsHtml` builds a page in the deck's theme,
 * prints it through a browser window and returns the bytes along with warnings. `drawCardsPdf`
 * draws straight into a document that is streamed to disk, and returns nothing. Both take the same
 * `DeckToPrint`; the first leaves saving to its caller, while the second writes the file itself.
 */
import { createWriteStream } from 'node:fs';
import { pipeline } from 'node:stream/promises';
import { setImmediate as nextTurn } from 'node:timers/promises';
import { CARD_IMAGE_NAMES } from '../../lib/cards/card-pictures.ts';
import { cardContent, printReportWarnings } from '../../lib/cards/card-print.ts';
import type { CardDocument } from '../../lib/cards/direct/card-fonts.ts';
import { drawCards } from '../../lib/cards/direct/draw-cards.ts';
import { printWithImageRetry } from '../../lib/cards/html/image-retry.ts';
import { type PrintWindow, printHtmlToPdf } from '../../lib/cards/html/print-window.ts';
import { isFreeCell } from '../../lib/common/cards/grid.ts';
import { fileExists } from '../../lib/files/file-exists.ts';
import { replaceFile } from '../../lib/files/replace-file.ts';
import { type CardPage, cardPageParts } from '../../lib/vendor/card-page/index.ts';
import { BrowserGone } from '../shell/index.ts';
import type { DeckToPrint } from './deck-to-print.ts';
import { cardHtmlAssets, FREE_SPACE_PICTURE } from './page-assets.ts';

/** Written sheet by sheet: the core answers in between. */
const writePage = async (page: CardPage): Promise<string[]> => {
  const parts: string[] = [];
  for (const part of cardPageParts(page)) {
    parts.push(part);
    // Waiting for `setImmediate` gives pending events a turn after each part; a plain resolved
    // promise would not let them in.
    await nextTurn();
  }
  return parts;
};

/**
 * Rewords just the loss of the browser, keeping the first error as the cause; other errors pass
 * through unchanged.
 */
const printPage = async (page: CardPage, openWindow: () => Promise<PrintWindow>) => {
  try {
    return await printHtmlToPdf(await writePage(page), openWindow);
  } catch (error) {
    if (!(error instanceof BrowserGone)) throw error;
    throw new Error(`the print window stopped unexpectedly (${error.message})`, { cause: error });
  }
};

/** Prints a deck in its theme's look, in a hidden window. */
export const printCardsHtml = async (deck: DeckToPrint, openWindow: () => Promise<PrintWindow>) => {
  const { cards, theme, settings, playlistName } = deck;
  const { fonts, images } = await cardHtmlAssets(settings, theme);
  // Since the host was asked about lost pictures, a drive may have been pulled out.
  const goneSince = [
    settings.logo_image_file && !images.logo && CARD_IMAGE_NAMES.logo,
    settings.image_2_file && !images.image2 && CARD_IMAGE_NAMES.image2,
  ].flatMap((name) => (name ? `${name} (could not be read)` : []));
  const content = cardContent(settings, playlistName);
  const locale = Intl.DateTimeFormat().resolvedOptions().locale;
  // The pictures arrive as an argument so that an attempt can be made with fewer of them. The page
  // is therefore written anew inside the callback, while the fonts stay the same.
  const { bytes, report, warnings } = await printWithImageRetry(images, (left) => {
    const assets = { fonts, images: left };
    return printPage({ cards, theme, content, assets, locale, isFreeCell }, openWindow);
  });
  return { bytes, overflow: report.overflowed, warnings: [...goneSince, ...warnings, ...printReportWarnings(report)] };
};

/** Draws a deck in the standard look into its document, and puts the file in its place once it is complete. */
export const drawCardsPdf = async (document: CardDocument, deck: DeckToPrint, path: string) => {
  const freePicture = (await fileExists(FREE_SPACE_PICTURE)) ? FREE_SPACE_PICTURE : undefined;
  await replaceFile(path, async (unfinished) => {
    // A failed drawing destroys the document instead of rejecting here. That makes the pipeline
    // reject with the same error; without it the pipeline would wait for an end that never comes.
    const draw = async () => {
      try {
        await drawCards(document, { ...deck, freePicture });
        document.end();
      } catch (error) {
        document.destroy(error as Error);
      }
    };
    // Both must run together: drawing fills the document while the pipeline empties it into the
    // unfinished file. Waiting for both means that the callback does not return before the last
    // bytes are written.
    await Promise.all([pipeline(document, createWriteStream(unfinished)), draw()]);
  });
};
