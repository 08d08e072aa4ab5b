import { join } from 'node:path';
import type { Font } from 'fontkit';
import PDFDocument from 'pdfkit';
import { CARD_FONT_FILES, FONTS_DIR } from './font-files.ts';
import { type PrintedItem, type TextProblem, textProblems } from './printed-text.ts';

export type CardDocument = PDFKit.PDFDocument;

/** A document in which the card fonts stand under the standard names. It holds its output until it is written out. */
export const createCardDocument = (options: PDFKit.PDFDocumentOptions = {}, fontsFolder = FONTS_DIR): CardDocument => {
  // Without a default font: the library would keep its own Helvetica under that name and never embed ours.
  const document = new PDFDocument({ ...options, font: '' });
  for (const [name, file] of Object.entries(CARD_FONT_FILES)) document.registerFont(name, join(fontsFolder, file));
  // Opened under the name it is asked for by, a font is read once and kept.
  return document.font('Helvetica');
};

/** The parsed face of the document's selected font; none for a standard font, which has no table of glyphs to ask. */
const selectedFace = (document: CardDocument): Font | undefined =>
  (document as unknown as { _font: { font?: Font } })._font.font;

export const hasGlyph = (face: Font, character: string): boolean =>
  face.hasGlyphForCodePoint(character.codePointAt(0) ?? 0);

/** The characters of the texts that the document's fonts cannot draw. */
export const findUnprintableText = (document: CardDocument, items: readonly PrintedItem[]): TextProblem[] => {
  const faces = new Map<string, Font | undefined>();
  for (const { font } of items) if (!faces.has(font)) faces.set(font, selectedFace(document.font(font)));
  return textProblems(items, (character, { font }) => {
    const face = faces.get(font);
    return face !== undefined && !hasGlyph(face, character);
  });
};
