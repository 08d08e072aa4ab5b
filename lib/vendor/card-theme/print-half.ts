/*
 * Defines the printed half of a theme as one table of fields, from which both its type and its
 * reader are derived. Input of unknown shape goes through the table field by field, and refused
 * values fall back to the standard while their names are added to the caller's list. One rule that
 * spans two fields, the order of the text sizes, is applied after that, since a single field
 * cannot see its neighbour.
 */
import { choice, colour, flag, fontFamily, number, opacity, picture, readHalf, text, type ValuesOf } from './fields.ts';
import { PRINT_RANGES } from './ranges.ts';

/**
 * The literal types of these lists flow through `choice` into `PrintHalf`, so a new option widens
 * the type as well as what is accepted.
 */
export const FIT_MODES = ['shrink', 'max'] as const;
export const IMAGE_FITS = ['cover', 'contain'] as const;
export const FREE_FALLBACKS = ['text', 'star'] as const;
/**
 * Counted in UTF-16 units. A longer text is cut rather than refused, so it adds no problem.
 */
export const MAX_FREE_TEXT = 24;

/** The paper card: every value with its range, the standard card's value, and what the host calls it. Sizes are points. */
const PRINT_FIELDS = {
  fit: {
    minPt: number(PRINT_RANGES.smallestText, 7, 'smallest text size'),
    mode: choice(FIT_MODES, 'shrink', 'fit mode'),
    maxPt: number(PRINT_RANGES.largestText, 36, 'largest text size'),
  },
  header: {
    family: fontFamily('header font'),
    bold: flag(true, 'header weight'),
    color: colour('#000000', 'header colour'),
    sizePt: number(PRINT_RANGES.header, 18, 'header size'),
  },
  sub: {
    family: fontFamily('sub font'),
    bold: flag(false, 'sub weight'),
    color: colour('#000000', 'sub colour'),
    sizePt: number(PRINT_RANGES.headerText, 9.5, 'sub size'),
  },
  logo: { image: picture('logo', 'theme logo') },
  number: {
    color: colour('#000000', 'card number colour'),
    ring: colour('#000000', 'card number ring colour'),
    sizePt: number(PRINT_RANGES.cardNumber, 25, 'card number size'),
  },
  artist: {
    family: fontFamily('artist font'),
    bold: flag(false, 'artist weight'),
    color: colour('#000000', 'artist colour'),
    sizePt: number(PRINT_RANGES.song, 11, 'artist size'),
    upper: flag(false, 'artist capitals'),
  },
  title: {
    family: fontFamily('title font'),
    bold: flag(false, 'title weight'),
    color: colour('#000000', 'title colour'),
    sizePt: number(PRINT_RANGES.song, 11, 'title size'),
    upper: flag(false, 'title capitals'),
  },
  cell: { bg: colour('#ffffff', 'square colour'), bgOpacity: opacity(0, 'square opacity') },
  grid: {
    color: colour('#000000', 'grid line colour'),
    widthPt: number(PRINT_RANGES.gridLine, 0.5, 'grid line width'),
  },
  card: {
    bg: colour('#ffffff', 'card background colour'),
    bgOpacity: opacity(0, 'card background opacity'),
    image: picture('cardBg', 'card background image'),
    imageOpacity: opacity(1, 'card image opacity'),
    imageFit: choice(IMAGE_FITS, 'cover', 'card image fit'),
  },
  free: {
    image: picture('freeSpace', 'free space image'),
    fallback: choice(FREE_FALLBACKS, 'text', 'free space style'),
    text: text(MAX_FREE_TEXT, 'FREE', 'free space text'),
    fill: colour('#d4af37', 'free space colour'),
    fillOpacity: opacity(0, 'free space opacity'),
    color: colour('#000000', 'free space text colour'),
  },
};

/**
 * Follows the table, so a field added there appears here too; a picture field is its slot's name
 * or null.
 */
export type PrintHalf = ValuesOf<typeof PRINT_FIELDS>;

/**
 * Adds to the caller's `problems` array and returns a new object. Input that is no record gives
 * the standard card without any problem named.
 */
export const readPrintHalf = (input: unknown, problems: string[]): PrintHalf => {
  const print = readHalf(PRINT_FIELDS, input, problems);
  const { mode, minPt, maxPt } = print.fit;
  // The largest size is raised to the smallest when they cross: 14 and 8 become 14 and 14, and no
  // problem is named. The result stays in range, as the smallest size ends at 14 and the largest
  // may reach 72. `fit` is rebuilt key by key, so a new fit field must be listed here too.
  return { ...print, fit: { mode, minPt, maxPt: Math.max(minPt, maxPt) } };
};
