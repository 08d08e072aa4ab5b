import { join } from 'node:path';
import type { Font } from 'fontkit';
import PDFDocument from 'pdfkit';
import { type PrintedItem, type TextProblem, textProblems } from '../checks/printed-text.ts';
import { CARD_FONT_FILES, FONTS_DIR } from '../fonts/font-files.ts';

export type CardDocument = PDFKit.PDFDocument;

/** A document in which the card fonts stand under the standard names. It holds its output until it is written out. */
export const createCardDocument = (options: PDFKit.PDFDocumentOptions = {}, fontsFolder = FONTS_DIR): CardDocument => {
  // Without a default font: the library would keep its own Helvetica under that name and never embed ours.
  const document = new PDFDocument({ ...options, font: '' });
  for (const [name, file] of Object.entries(CARD_FONT_FILES)) document.registerFont(name, join(fontsFolder, file));
  // Opened under the name it is asked for by, a font is read once and kept.
  document.font('Helvetica');
  const { widths, scale } = selectedFont(document);
  // The library gives the box for a missing character twice its width: a title of boxes would run into the next square.
  if (widths?.[0] && scale) widths[0] *= scale;
  return document;
};

/** The document's selected font; a standard one has no face, and so no table of glyphs to ask. */
const selectedFont = (document: CardDocument) =>
  (document as unknown as { _font: { font?: Font; widths?: number[]; scale?: number } })._font;

const hasGlyph = (face: Font, character: string): boolean => face.hasGlyphForCodePoint(character.codePointAt(0) ?? 0);

/** The characters of the texts that the document's fonts cannot draw. */
export const findUnprintableText = (document: CardDocument, items: readonly PrintedItem[]): TextProblem[] => {
  const faces = new Map<string, Font | undefined>();
  for (const { font } of items) if (!faces.has(font)) faces.set(font, selectedFont(document.font(font)).font);
  return textProblems(items, (character, { font }) => {
    const face = faces.get(font);
    return face !== undefined && !hasGlyph(face, character);
  });
};
