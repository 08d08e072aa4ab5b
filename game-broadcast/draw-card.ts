/*
 * Paints a whole card onto a canvas surface, back to front: paper and pictures, then the header
 * with logos, number and playlist name, then square by square. Colours and marks come from `look`,
 * most fonts and sizes from the host's settings. Words are laid out by `fitCardText` first,
 * measured on the same surface, and drawn afterwards. Font, colour and alignment stay set on the
 * surface between calls, and `drawLines` relies on its callers for the last two.
 */
import { type CardCell, isFreeCell } from '../lib/common/cards/grid.ts';
import type { CardSettings } from '../lib/common/cards/settings.ts';
import type { JudgedCard } from '../lib/common/game/projector-messages.ts';
import { font } from '../lib/common/themes/theme-values.ts';
import { squareParts } from '../lib/vendor/card-theme/square-parts.ts';
import { type CardLook, cardSquarePaint } from './card-look.ts';
import { type FittedText, fitCardText, type TextBlock } from './card-text.ts';
import { type Box, clipTo, drawPicture, fillBox, inset, outlineBox, type Surface } from './paint.ts';

export interface CardToDraw extends Pick<JudgedCard, 'grid' | 'cardNumber' | 'playlistName'> {
  played: ReadonlySet<string>;
  /** The squares of the winning pattern, as "row,column". */
  winning: ReadonlySet<string>;
  look: CardLook;
  settings: CardSettings;
  pictures: {
    page: HTMLImageElement | null;
    card: HTMLImageElement | null;
    /** From the left of the header. One that could not be loaded leaves its place empty. */
    logos: (HTMLImageElement | null)[];
  };
}

/** Every size is in pixels of a window 1920 wide; the surface is scaled to the window there is. */
const HEADER_HEIGHT = 80;
const GRID_TOP = 95;
const MARGIN = 20;
const LOGO_STEP = 90;
const LEAST_TEXT = 12;
/**
 * Shared by the fitting and the drawing, which must agree, or the text leaves the room reckoned
 * for it.
 */
const LINE = 1.2;
/** Decks of up to so many squares a side have room for the full text size. */
const ROOMY_GRID = 4;

/**
 * Judges by the first letter and passes over digits and signs before it: a Hebrew title behind "1.
 * " counts, one behind "Kiss" does not.
 */
const RIGHT_TO_LEFT = /^[^\p{L}]*[\p{Script=Arabic}\p{Script=Hebrew}]/u;

const fontOf = (size: number, family: string, bold: boolean) => `${bold ? 'bold' : 'normal'} ${size}px ${family}`;

const fitText = (surface: Surface, blocks: TextBlock[], bold: boolean, room: Box, minScale: number) =>
  fitCardText(
    (text, { family }, size) => {
      // Measuring leaves the font of the last try on the surface, so `drawLines` has to set it
      // anew for each block.
      surface.font = fontOf(size, family, bold);
      return surface.measureText(text).width;
    },
    blocks,
    room.width,
    room.height,
    minScale,
    LINE,
  );

/**
 * `x` is the left, middle or right of the lines, as the caller's `textAlign` says; the direction
 * orders the words but does not move that point.
 */
const drawLines = (surface: Surface, text: FittedText<TextBlock>, bold: boolean, x: number, top: number) => {
  let y = top;
  surface.textBaseline = 'top';
  for (const { block, size, lines } of text.blocks) {
    surface.font = fontOf(size, block.family, bold);
    surface.direction = RIGHT_TO_LEFT.test(block.text) ? 'rtl' : 'ltr';
    for (const line of lines) {
      surface.fillText(line, x, y);
      y += size * LINE;
    }
  }
};

const drawHeader = (surface: Surface, width: number, { look, pictures, cardNumber, playlistName }: CardToDraw) => {
  const { color, family, ring, bold } = look.header;
  for (const [index, logo] of pictures.logos.entries()) {
    const place = { x: MARGIN + index * LOGO_STEP, y: 10, width: HEADER_HEIGHT, height: HEADER_HEIGHT };
    drawPicture(surface, logo, place, { opacity: 1, fit: 'contain' });
  }

  const middle = { x: width / 2, y: HEADER_HEIGHT / 2, radius: 38 };
  surface.beginPath();
  surface.arc(middle.x, middle.y, middle.radius, 0, 2 * Math.PI);
  surface.strokeStyle = ring;
  surface.lineWidth = 1;
  surface.stroke();

  surface.fillStyle = color;
  surface.textAlign = 'center';
  surface.textBaseline = 'middle';
  surface.font = fontOf(38, family, bold);
  // A number of four digits is drawn narrower, within its circle.
  surface.fillText(String(cardNumber), middle.x, middle.y, 1.7 * middle.radius);

  // On a width of 1920 this leaves 960 − 38 − 40 = 882, from 20 beyond the circle to 20 before the
  // right edge.
  const room = { x: 0, y: 0, width: width / 2 - middle.radius - 2 * MARGIN, height: HEADER_HEIGHT };
  const name = fitText(surface, [{ text: playlistName, family, size: 27 }], bold, room, 0.5);
  surface.textAlign = 'right';
  clipTo(surface, { ...room, x: width - MARGIN - room.width }, () =>
    drawLines(surface, name, bold, width - MARGIN, MARGIN - (name.blocks[0]?.size ?? 0) / 2),
  );
};

/** What the host prints on a square: the artist, the title or both. */
const blocksOf = (cell: CardCell, { look, settings }: CardToDraw, scale: number): TextBlock[] => {
  // Sizes are doubled: a host's 14 becomes 28, and 22.4 on a card of five a side. A size of 0 or
  // none at all counts as 22 before the scale.
  const block = (text: string | null, family: string, size: number): TextBlock => ({
    text: (look.upper ? text?.toUpperCase() : text) ?? '',
    family: look.family ?? font(family) ?? 'Arial',
    size: (size * 2 || 22) * scale,
  });
  return squareParts(cell, settings.display_option).map((part) =>
    block(cell[part], settings[`${part}_font`], settings[`${part}_font_size`]),
  );
};

/** `corners` are those of the mark under the words, which keep to it: they may not read on the colour around it. */
const drawWords = (surface: Surface, square: Box, blocks: TextBlock[], bold: boolean, corners: number) => {
  // A radius of 50 gives 0.225, which is a margin of 84.6 on a square 376 wide; without a mark the
  // margin is 10.
  const round = corners * 0.0045;
  const room = inset(square, Math.max(10, square.width * round), Math.max(10, square.height * round));
  // Words of 22.4 may shrink to 12 / 22.4, about 0.54; those of 12 or less keep their size.
  // Without any words this is Infinity, which does no harm as an empty layout fits at once.
  const smallest = Math.min(...blocks.filter(({ text }) => text).map(({ size }) => size));
  const text = fitText(surface, blocks, bold, room, Math.min(1, LEAST_TEXT / smallest));
  const height = text.blocks.reduce((sum, { size, lines }) => sum + lines.length * size * LINE, 0);
  // Centred, unless the text is higher than its room: then it begins at the top, and its end is
  // lost rather than its beginning.
  const top = Math.max(room.y, square.y + (square.height - height) / 2);
  // What is too long even at its smallest is cut at the edge.
  clipTo(surface, inset(square, 1), () => drawLines(surface, text, bold, square.x + square.width / 2, top));
};

const drawSquare = (surface: Surface, square: Box, cell: CardCell, isWinning: boolean, card: CardToDraw) => {
  const { look, settings, played, grid } = card;
  const isFree = isFreeCell(cell);
  const { ground, mark, text } = cardSquarePaint(look, {
    isFree,
    isPlayed: isFree || played.has(cell.id),
    isWinning,
  });

  fillBox(surface, square, ground.bg, ground.opacity);
  if (mark) {
    const share = mark.radius * 0.0016;
    const shape = inset(square, square.width * share, square.height * share);
    fillBox(surface, shape, mark.bg, mark.opacity, mark.radius);
    // Inside the shape, and clear of the line around the square.
    const clear = Math.max(0, look.grid.width / 2 - Math.min(square.width, square.height) * share);
    // The 1.5 is half the border's own width. Under a grid line of 4, a mark with radius 0 has its
    // border moved in by 2 more; with a radius of 50 on a square 197 high, the 15.76 that the
    // shape keeps is already enough.
    if (mark.border) outlineBox(surface, inset(shape, clear + 1.5), mark.border, 3, mark.radius);
  }
  outlineBox(surface, square, look.grid.color, look.grid.width);

  const scale = Math.min(1, ROOMY_GRID / grid.length);
  surface.fillStyle = text;
  surface.textAlign = 'center';
  if (isFree) {
    surface.textBaseline = 'middle';
    surface.font = fontOf((settings.title_font_size * 2.5 || 28) * scale, 'Arial', true);
    surface.fillText('★', square.x + square.width / 2, square.y + square.height / 2);
  } else drawWords(surface, square, blocksOf(cell, card, scale), look.bold, mark?.radius ?? 0);
};

export const drawCard = (surface: Surface, width: number, height: number, card: CardToDraw) => {
  const { look, pictures, grid } = card;
  const whole = { x: 0, y: 0, width, height };
  fillBox(surface, whole, look.paper);
  if (look.pagePicture) drawPicture(surface, pictures.page, whole, look.pagePicture);
  if (look.panel) {
    fillBox(surface, whole, look.panel.bg, look.panel.opacity);
    drawPicture(surface, pictures.card, whole, look.panel.picture);
  }
  drawHeader(surface, width, card);

  // `grid.length` serves for both directions, so a card needs as many columns as rows. Five a side
  // on 1920 × 1080 makes squares of 376 × 197.
  const square = { width: (width - 2 * MARGIN) / grid.length, height: (height - GRID_TOP) / grid.length };
  for (const [row, cells] of grid.entries()) {
    for (const [column, cell] of cells.entries()) {
      // Rows and columns count from 0 here, and so do the keys of `winning`.
      const place = { ...square, x: MARGIN + column * square.width, y: GRID_TOP + row * square.height };
      drawSquare(surface, place, cell, card.winning.has(`${row},${column}`), card);
    }
  }
};
