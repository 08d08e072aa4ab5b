/*
 * Takes a playlist's deck to a PDF at a path the host picks, putting the problems it finds to the
 * host on the way. createPdf settles which deck is printed, tries fonts, pictures and text out on
 * a direct-drawing document, and asks for the path last. The job then goes to drawDirectly or
 * printPage; a page that cannot be printed passes on to offerDirectDrawing, which may still end in
 * drawDirectly. A written file leads to finishPdfExport on either route, while a refusal, a
 * cancelled question or a reported failure comes back as a PdfAnswer.
 */
import type { CardPdfRenderer } from '../../lib/cards/card-print.ts';
import {
  fallbackOffer,
  fallbackTextWarning,
  lostPictureWarning,
  lostTextWarning,
  overflowWarning,
} from '../../lib/cards/checks/export-texts.ts';
import { withoutLostPictures } from '../../lib/cards/checks/lost-pictures.ts';
import { WriteFailed, writeCheckedPdf } from '../../lib/cards/checks/pdf-export.ts';
import type { PrintedItem } from '../../lib/cards/checks/printed-text.ts';
import { type CardDocument, createCardDocument } from '../../lib/cards/direct/card-fonts.ts';
import type { PdfAnswer } from '../../lib/common/cards/pdf.ts';
import type { CardSettings } from '../../lib/common/cards/settings.ts';
import { errorMessage } from '../../lib/common/error-message.ts';
import { plainFileName } from '../../lib/files/plain-file-name.ts';
import { announce } from '../events.ts';
import { notePdfExport, playlistsChanged } from '../library/index.ts';
import { CLASSIC_ID } from '../themes/index.ts';
import { confirmDirectDrawing, confirmPageText, directProblems, textOfDeck } from './check-text.ts';
import { type DeckToPrint, readDeckToPrint } from './deck-to-print.ts';
import { confirmPdfFallback, confirmPdfWarning, type ExportHost, failExport } from './export-host.ts';
import { drawCardsPdf, printCardsHtml } from './render-deck.ts';
import { offerNewDeck } from './stale-deck.ts';

/**
 * Carries no message, since the host made this choice and has nothing to be told.
 */
const CANCELLED = { success: false } as const;

/** One export on its way. */
interface Export {
  host: ExportHost;
  /** With the pictures that its renderer can print. */
  deck: DeckToPrint;
  /** As the host saved them. */
  settings: CardSettings;
  /** The direct drawing's, in which every text and picture is tried out first. */
  document: CardDocument;
  /**
   * Collected once for the chosen renderer; the fallback checks these same items against
   * `document`.
   */
  items: readonly PrintedItem[];
  /** Where the host wants the file. */
  path: string;
}

const failGeneration = (host: ExportHost, reason: string) =>
  failExport(host, 'PDF generation failed', `PDF could not be created:\n\n${reason}`);

/** The file is in its place; whatever fails here must not report it as a failure. */
const finishPdfExport = ({ playlistId, readAt }: DeckToPrint, warnings: string[] = []): PdfAnswer => {
  // If the stamp throws, neither announcement goes out, yet the answer is still a success. The
  // stamp is readAt and not the time of saving, because a title edited while the save box was open
  // is not on the paper.
  try {
    notePdfExport(playlistId, readAt);
    playlistsChanged();
    announce('round-changed');
  } catch (error) {
    console.error('create-pdf: could not stamp pdfExportedAt:', error);
  }
  // An empty list is left out of the answer, so `warnings` is present only when it says something.
  return warnings.length ? { success: true, warnings } : { success: true };
};

const drawDirectly = async ({ host, deck, document, path }: Export): Promise<PdfAnswer> => {
  try {
    await drawCardsPdf(document, deck, path);
  } catch (error) {
    console.error('Create PDF error:', error);
    return failGeneration(host, errorMessage(error));
  }
  return finishPdfExport(deck);
};

/** The card page could not be printed: the host may have the cards drawn, knowing what that gets wrong. */
const offerDirectDrawing = async (job: Export, reason: string): Promise<PdfAnswer> => {
  const { host, deck, document, items } = job;
  // Starts again from the settings as saved, not from deck.settings: those already lack the
  // pictures that the page could not print, and the direct drawing may manage a different set.
  const { settings, lost } = await withoutLostPictures(document, job.settings, 'direct');
  const lostTheme = deck.theme.id === CLASSIC_ID ? undefined : deck.theme.name;
  if (!(await confirmPdfFallback(host, fallbackOffer(reason, lostTheme, [...lost.values()])))) {
    // `shown` is true because the offer just declined was built from this reason, so the page need
    // not tell it again.
    return { success: false, message: `PDF could not be created:\n\n${reason}`, shown: true };
  }
  const { unprintable, reversed } = directProblems(document, items);
  const textIsFine = !unprintable.length && !reversed.length;
  // Asks a second time only if some text would come out wrong; with both lists empty the drawing
  // starts at once.
  if (!textIsFine && !(await confirmPdfWarning(host, fallbackTextWarning(unprintable, reversed)))) return CANCELLED;
  return drawDirectly({ ...job, deck: { ...deck, settings } });
};

const printPage = async (job: Export, acceptedChars: ReadonlySet<string>): Promise<PdfAnswer> => {
  const { host, deck, items, path } = job;
  // Filled in by `print`, because writeCheckedPdf hands back just an outcome; finishPdfExport
  // passes them on once the file is written.
  let warnings: string[] = [];
  const print = async () => {
    host.showStage('printing');
    try {
      const printed = await printCardsHtml(deck, host.openPrintWindow);
      warnings = printed.warnings;
      return printed;
    } finally {
      // Clears the stage when printing throws too; otherwise the page would still show it behind
      // the offer of the direct drawing.
      host.showStage(null);
    }
  };
  try {
    const outcome = await writeCheckedPdf({
      print,
      items,
      acceptedChars,
      path,
      confirmMissing: (missing) => confirmPdfWarning(host, lostTextWarning(missing)),
      confirmOverflow: (songs) => confirmPdfWarning(host, overflowWarning(songs, deck.theme.print.fit.minPt)),
      onCheckError: (error) => console.error('create-pdf: could not read the PDF back to check it:', error),
    });
    return outcome === 'cancelled' ? CANCELLED : finishPdfExport(deck, warnings);
  } catch (error) {
    console.error('Create PDF error:', error);
    const reason = errorMessage(error);
    // The direct drawing would have to write to the same path, so a failed write ends here. Any
    // other error leads to the offer.
    return error instanceof WriteFailed ? failGeneration(host, reason) : offerDirectDrawing(job, reason);
  }
};

const choosePath = (host: ExportHost, { playlistName }: DeckToPrint) =>
  host.chooseSaveFile({
    title: 'Save Cards as PDF',
    defaultPath: `${plainFileName(playlistName) || 'Bingo cards'}.pdf`,
    filters: [{ name: 'PDF', extensions: ['pdf'] }],
  });

/** The deck that the host wants on paper: the one there is, or a new one where the playlist has changed. */
const settledDeck = async (host: ExportHost, playlistId: string, themeId?: string) => {
  const deck = await readDeckToPrint(playlistId, themeId);
  // Refusals have a `success` key and a DeckToPrint has none, which is what tells the two apart
  // here and in createPdf.
  if ('success' in deck) return deck;
  const dealt = await offerNewDeck(host.ask, deck);
  if (!dealt) return deck;
  // After a new deal the deck in hand still holds the replaced cards, so it is read again. A deal
  // that failed is itself the answer.
  return dealt.success ? readDeckToPrint(playlistId, themeId) : dealt;
};

/** Prints a playlist's deck to a PDF that the host saves, with every problem named before it costs paper. */
export const createPdf = async (
  host: ExportHost,
  renderer: CardPdfRenderer,
  playlistId: string,
  themeId?: string,
): Promise<PdfAnswer> => {
  const stored = await settledDeck(host, playlistId, themeId);
  if ('success' in stored) return stored;

  let document: CardDocument;
  try {
    document = createCardDocument({ size: 'A4', layout: 'portrait', margin: 20 });
    const { header_font, title_font, artist_font } = stored.settings;
    // Selecting each font in turn makes one that cannot be loaded fail here, before the host picks
    // a path. An empty setting falls back to a Helvetica face.
    for (const font of [header_font || 'Helvetica-Bold', title_font, artist_font]) document.font(font || 'Helvetica');
  } catch (error) {
    const reason = errorMessage(error);
    return failExport(
      host,
      'Missing support file',
      `PDF not created — the card font could not be loaded (${reason}).\n\nReinstall Tavelo Bingo and try again.`,
    );
  }
  const { settings, lost } = await withoutLostPictures(document, stored.settings, renderer);
  // A theme's own logo takes its place.
  if (renderer === 'html' && stored.theme.print.logo.image) lost.delete('logo_image_file');
  if (lost.size && !(await confirmPdfWarning(host, lostPictureWarning([...lost.values()])))) return CANCELLED;

  // The deck gets the settings without lost pictures, while the job below keeps the stored ones
  // for a possible fallback.
  const deck = { ...stored, settings };
  const items = textOfDeck(deck, renderer);
  const job = { host, deck, settings: stored.settings, document, items };
  if (renderer === 'direct') {
    if (!(await confirmDirectDrawing(host, document, items, deck))) return CANCELLED;
    const path = await choosePath(host, deck);
    return path ? drawDirectly({ ...job, path }) : CANCELLED;
  }
  // An empty set is truthy and counts as consent; a missing one skips the save box and cancels.
  const acceptedChars = await confirmPageText(host, document, items);
  const path = acceptedChars && (await choosePath(host, deck));
  return path ? printPage({ ...job, path }, acceptedChars) : CANCELLED;
};
