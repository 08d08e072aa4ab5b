import type { CardSettings } from '../lib/common/cards/settings.ts';
import { between, colour, font, opacity, themeParts } from '../lib/common/themes/theme-values.ts';
import { over } from '../lib/vendor/card-theme/colours.ts';
import { PHONE_RANGES } from '../lib/vendor/card-theme/ranges.ts';

type Fit = 'cover' | 'contain';

interface Tint {
  bg: string;
  opacity: number;
}

interface Backdrop {
  opacity: number;
  fit: Fit;
}

/** How one card is drawn. Sizes are pixels of a window 1920 wide. */
export interface CardLook {
  /** The card's ground. */
  paper: string;
  /** A theme's pictures behind the card and its squares, and the panel between the two. */
  pagePicture: Backdrop | null;
  panel: (Tint & { picture: Backdrop }) | null;
  cell: Tint;
  /** The line around each square; a width of 0 draws none. */
  grid: { color: string; width: number };
  text: string;
  /** The one font of all squares, or null: artists and titles have their own. */
  family: string | null;
  bold: boolean;
  upper: boolean;
  /** The radius is per cent of the square. */
  marked: Tint & { fg: string; border: string | null; radius: number };
  win: Tint & { fg: string };
  /** `winsToo`: it takes the winning colour when it is part of the pattern. */
  free: { bg: string; fg: string; winsToo: boolean };
  header: { color: string; family: string; ring: string; bold: boolean };
}

const WHITE = '#ffffff';
const BLACK = '#000000';
const GREEN = '#008000';
const GOLD = '#ffd700';

/** The plain card, with the fonts and colours that the host prints with. */
const classicLook = (settings: CardSettings): CardLook => ({
  paper: WHITE,
  pagePicture: null,
  panel: null,
  cell: { bg: WHITE, opacity: 1 },
  grid: { color: BLACK, width: 2 },
  text: `#${settings.title_font_color}`,
  family: null,
  bold: true,
  upper: false,
  marked: { bg: GREEN, opacity: 1, fg: WHITE, border: null, radius: 0 },
  win: { bg: GOLD, opacity: 1, fg: BLACK },
  free: { bg: '#d4af37', fg: WHITE, winsToo: true },
  header: {
    color: `#${settings.header_font_color}`,
    family: font(settings.header_font) ?? 'Arial',
    ring: BLACK,
    bold: true,
  },
});

/** The card as players see it on their phones. */
const themedLook = (theme: object): CardLook => {
  const part = themeParts(theme);
  const [page, card, cell, grid] = [part('page'), part('card'), part('cell'), part('grid')];
  const [title, marked, win, free, header] = [part('title'), part('marked'), part('win'), part('free'), part('header')];
  const tint = ({ bg, bgOpacity }: Record<string, unknown>, standard: string): Tint => ({
    bg: colour(bg) ?? standard,
    opacity: opacity(bgOpacity) ?? 1,
  });
  const backdrop = ({ imageOpacity, imageFit }: Record<string, unknown>): Backdrop => ({
    opacity: opacity(imageOpacity) ?? 1,
    fit: imageFit === 'contain' ? 'contain' : 'cover',
  });
  const ground = tint(page, WHITE);
  const headerColour = colour(header.color) ?? BLACK;
  return {
    paper: over(ground.bg, ground.opacity, WHITE),
    pagePicture: backdrop(page),
    panel: { ...tint(card, WHITE), picture: backdrop(card) },
    cell: tint(cell, WHITE),
    // A phone's line is thin: it is seen from arm's length, not from the back of the room.
    grid: { color: colour(grid.color) ?? BLACK, width: 2 * (between(grid.width, ...PHONE_RANGES.gridLine) ?? 1) },
    text: colour(title.color) ?? BLACK,
    family: font(title.family),
    bold: title.bold === true,
    upper: title.upper === true,
    marked: {
      ...tint(marked, GREEN),
      fg: colour(marked.fg) ?? WHITE,
      border: marked.border === true ? colour(marked.borderColor) : null,
      radius: between(marked.radius, ...PHONE_RANGES.markRadius) ?? 0,
    },
    win: { ...tint(win, GOLD), fg: colour(win.fg) ?? BLACK },
    free: { bg: colour(free.bg) ?? GOLD, fg: colour(free.fg) ?? BLACK, winsToo: false },
    header: {
      color: headerColour,
      family: font(header.family) ?? 'Arial',
      ring: headerColour,
      bold: header.bold !== false,
    },
  };
};

/** `theme` is the phone half of the one that phones are sent; anything else than a record stands for none. */
export const cardOverlayLook = (theme: unknown, settings: CardSettings): CardLook =>
  typeof theme === 'object' && theme !== null ? themedLook(theme) : classicLook(settings);

/** What a square is painted with: its ground, the mark on it and the colour of its words. */
export interface SquarePaint {
  ground: Tint;
  mark: (Tint & { radius: number; border: string | null }) | null;
  text: string;
}

export const cardSquarePaint = (
  { free, win, marked, cell, text }: CardLook,
  { isFree, isPlayed, isWinning }: { isFree: boolean; isPlayed: boolean; isWinning: boolean },
): SquarePaint => {
  if (isFree) {
    const ground = isWinning && free.winsToo ? win : { bg: free.bg, opacity: 1 };
    return { ground, mark: null, text: free.fg };
  }
  if (isWinning) return { ground: cell, mark: { ...win, radius: 0, border: null }, text: win.fg };
  if (isPlayed) return { ground: cell, mark: marked, text: marked.fg };
  return { ground: cell, mark: null, text };
};
