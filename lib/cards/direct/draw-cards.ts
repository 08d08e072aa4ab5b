/*
 * Draws bingo-style decks straight into a PDF document, without a page in a browser. Control runs
 * from the deck to each page's fold line, then to each card's header and squares, and down to the
 * lines of a song. All steps share the document's current font, size, colours and line style, so
 * each sets what it needs before it measures or draws. Positions are in points from the top left
 * corner, and text is measured first so that it can be shrunk or centred.
 */
import { setImmediate as nextTurn } from 'node:timers/promises';
import { type CardCell, type CardGrid, isFreeCell } from '../../common/cards/grid.ts';
import type { CardSettings } from '../../common/cards/settings.ts';
import {
  CELL_PADDING,
  CIRCLE_RADIUS,
  cellHeightFor,
  FIRST_CARD_Y,
  FREE_PADDING,
  fontScaleFor,
  GRID_MARGIN,
  GRID_TOP_MARGIN,
  HEAD_WIDTH,
  HEADER_HEIGHT,
  IMAGE_WIDTH,
  LINE_SPACING,
  MIN_FONT_PT,
  PAGE_MARGIN,
  PAPER,
  starPoints,
  TEXT_MARGIN,
} from '../../vendor/card-page/index.ts';
import { squareParts } from '../../vendor/card-theme/index.ts';
import type { CardDocument } from './card-fonts.ts';

const NUMBER_SIZE = 25;
/** What the ring leaves a card's number: only 1000 needs less than its full size. */
const NUMBER_ROOM = 42;
const NAME_SIZE = 18;
const HEADER_TEXT_SIZE = 9.5;
const GOLD = '#d4af37';

/**
 * The grid is a list of rows as long as it is wide; the number of rows sets the size of the
 * squares.
 */
export interface DrawnCard {
  cardNumber: number;
  grid: CardGrid;
}

export interface DrawnDeck {
  cards: readonly DrawnCard[];
  settings: CardSettings;
  playlistName: string;
  /** The picture of the free square; a gold square with a star without one. */
  freePicture?: string;
}

/**
 * The colour carries its # already; the settings hold it without.
 */
interface Line {
  text: string;
  font: string;
  size: number;
  colour: string;
}

/** Infinite height keeps the library from beginning a new page under a text that runs over the last row. */
const boxOf = (width: number, align: 'center' | 'right') => ({ width, align, height: Number.POSITIVE_INFINITY });

/**
 * The playlist's name, and the header text below it. A long name gives way, so that both end above the songs; what is
 * longer still is cut off there.
 */
const drawNames = (document: CardDocument, { settings, playlistName }: DrawnDeck, top: number) => {
  const left = document.page.width - PAGE_MARGIN - HEAD_WIDTH;
  // The names start 10 points below the card's top, so this room ends at HEADER_HEIGHT + 8 and
  // clears the grid only while GRID_TOP_MARGIN is at least 8.
  const room = HEADER_HEIGHT - 2;
  const box = boxOf(HEAD_WIDTH, 'right');
  const headerText = settings.header_text || '';
  const forText = () => document.font(settings.artist_font || 'Helvetica').fontSize(HEADER_TEXT_SIZE);
  const forName = (size: number) => document.font(settings.header_font || 'Helvetica-Bold').fontSize(size);

  // The header text keeps its size, so its height is taken off the name's room once, before the
  // loop.
  const textHeight = headerText ? TEXT_MARGIN + forText().heightOfString(headerText, box) : 0;
  let size = NAME_SIZE;
  while (size > MIN_FONT_PT && forName(size).heightOfString(playlistName, box) + textHeight > room) size -= 1;

  // The clip lasts until the restore below; without that, the rest of the page would be cut to
  // this box.
  document.save().rect(left, top, HEAD_WIDTH, room).clip();
  // The font is set again because the loop can stop at the smallest size without having selected
  // it.
  forName(size).fillColor(`#${settings.header_font_color}`).text(playlistName, left, top, box);
  // Measured while the name's font is still selected; forText would change the result.
  const textTop = top + document.heightOfString(playlistName, box) + TEXT_MARGIN;
  if (headerText) forText().fillColor(`#${settings.artist_font_color}`).text(headerText, left, textTop, box);
  document.restore();
};

const drawHeader = (document: CardDocument, deck: DrawnDeck, cardNumber: number, top: number) => {
  const { logo_image_file: logo, image_2_file: second, header_font, header_font_color } = deck.settings;
  const pictureTop = top + 10;
  // Fitted both ways: a picture higher than it is wide would cover the songs of the first column.
  const fit: [number, number] = [IMAGE_WIDTH, IMAGE_WIDTH];
  if (logo) document.image(logo, PAGE_MARGIN, pictureTop, { fit });
  // Without a logo the second picture moves into its place.
  const secondLeft = logo ? PAGE_MARGIN + IMAGE_WIDTH + 10 : PAGE_MARGIN;
  if (second) document.image(second, secondLeft, pictureTop, { fit });

  const centre = document.page.width / 2;
  const middle = top + HEADER_HEIGHT / 2;
  const number = String(cardNumber);
  document.lineWidth(1).circle(centre, middle, CIRCLE_RADIUS).stroke();
  // The font must be chosen before the loop, which measures with whatever is selected. 999 keeps
  // 25 points, while 1000 goes down to 18.
  document.font(header_font || 'Helvetica-Bold').fillColor(`#${header_font_color}`);
  let size = NUMBER_SIZE;
  while (document.fontSize(size).widthOfString(number) > NUMBER_ROOM) size -= 1;
  // Half the size is taken off the middle, so a shrunken number stays centred in height.
  document.text(number, centre - CIRCLE_RADIUS, middle - size / 2, boxOf(2 * CIRCLE_RADIUS, 'center'));
  drawNames(document, deck, pictureTop);
};

/** The lines of a song's square. A single line is always set as a title is. */
const lineStyles = (settings: CardSettings, size: number) => {
  // Sizes are whole points and never fall below MIN_FONT_PT, however small the grid makes them.
  const scaled = (points: number) => Math.max(MIN_FONT_PT, Math.round(points * fontScaleFor(size)));
  const artist = {
    font: settings.artist_font || 'Helvetica',
    size: scaled(settings.artist_font_size || 12),
    colour: `#${settings.artist_font_color}`,
  };
  const title = {
    font: settings.title_font || 'Helvetica',
    size: scaled(settings.title_font_size || 14),
    colour: `#${settings.title_font_color}`,
  };
  return (cell: CardCell): Line[] => {
    const parts = squareParts(cell, settings.display_option);
    // The parts keep the order squareParts gives, which is the order down the square.
    return parts.map((part) => ({
      text: cell[part] ?? '',
      ...(part === 'artist' && parts.length > 1 ? artist : title),
    }));
  };
};

interface Square {
  left: number;
  top: number;
  width: number;
  height: number;
}

const drawSong = (document: CardDocument, lines: Line[], { left, top, width, height }: Square) => {
  const box = boxOf(width - 2 * CELL_PADDING, 'center');
  // Measured with the same box as the drawing below, so that wrapped lines are counted alike.
  const heights = lines.map(({ text, font, size }) => document.font(font).fontSize(size).heightOfString(text, box));
  const block = heights.reduce((sum, line) => sum + line, 0) + LINE_SPACING * (lines.length - 1);
  let lineTop = top + (height - block) / 2;
  lines.forEach(({ text, font, size, colour }, i) => {
    document
      .font(font)
      .fontSize(size)
      .fillColor(colour)
      .text(text, left + CELL_PADDING, lineTop, box);
    lineTop += (heights[i] ?? 0) + LINE_SPACING;
  });
};

const drawFreeSquare = (
  document: CardDocument,
  { left, top, width, height }: Square,
  size: number,
  picture?: string,
) => {
  if (picture) {
    const room: [number, number] = [width - 2 * FREE_PADDING, height - 2 * FREE_PADDING];
    document.image(picture, left + FREE_PADDING, top + FREE_PADDING, { fit: room, align: 'center', valign: 'center' });
    return;
  }
  // A scale of 1 gives a radius of 9; a scale of 0.4 gives 3.6, rounded to 4 and then raised to 5.
  const radius = Math.max(5, Math.round(9 * fontScaleFor(size)));
  // The border is stroked again, since the gold fill covers the inner half of the one drawCard
  // drew.
  document.rect(left, top, width, height).fillAndStroke(GOLD, '#000000');
  document.polygon(...starPoints(left + width / 2, top + height / 2, radius)).fill('#ffffff');
};

const drawCard = (document: CardDocument, deck: DrawnDeck, { cardNumber, grid }: DrawnCard, top: number) => {
  // An empty grid counts as 4, so the first missing cell raises the error below; with 0 the loops
  // would not run and the card would pass without squares.
  const size = grid.length || 4;
  const width = (document.page.width - 2 * GRID_MARGIN) / size;
  // The height is reckoned for A4 but the width from the page itself, so the two fit together on
  // A4 pages.
  const height = cellHeightFor(size, PAPER.A4);
  const linesOf = lineStyles(deck.settings, size);
  // The fold line's dashes are still set and would carry over to the ring and the squares.
  document.undash();
  drawHeader(document, deck, cardNumber, top);
  // Set after the header, which draws its ring with a line of 1.
  document.lineWidth(0.5);
  for (const row of Array(size).keys()) {
    for (const column of Array(size).keys()) {
      const cell = grid[row]?.[column];
      if (!cell) throw new Error(`Card ${cardNumber} is damaged and cannot be printed. Generate the cards again.`);
      const square = {
        left: GRID_MARGIN + column * width,
        top: top + HEADER_HEIGHT + GRID_TOP_MARGIN + row * height,
        width,
        height,
      };
      document.rect(square.left, square.top, width, height).stroke('#000000');
      if (isFreeCell(cell)) drawFreeSquare(document, square, size, deck.freePicture);
      else drawSong(document, linesOf(cell), square);
    }
  }
};

/** Draws a deck in the standard look, two cards to a page with a fold line between them. The core runs on between pages. */
export const drawCards = async (document: CardDocument, deck: DrawnDeck) => {
  for (let i = 0; i < deck.cards.length; i += 2) {
    // The document is expected to come with its first page, so three cards add just one.
    if (i > 0) document.addPage();
    const { width, height } = document.page;
    document.lineWidth(1).dash(5, { space: 10 });
    document
      .moveTo(0, height / 2)
      .lineTo(width, height / 2)
      .stroke('#000000');
    deck.cards.slice(i, i + 2).forEach((card, half) => {
      // On A4 the lower card starts 420.945 points below the upper one, with the same layout.
      drawCard(document, deck, card, FIRST_CARD_Y + (half * height) / 2);
    });
    // A page is drawn without a pause, but the deck is read again after each wait and must not
    // change until the promise settles.
    await nextTurn();
  }
};
