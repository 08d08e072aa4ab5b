/** Ready-made looks for paper. They hold neither pictures nor a phone half, and name fonts that most computers have. */
import { type CardTheme, normaliseTheme } from '../vendor/card-theme/index.ts';

/**
 * The field names match those of the paper format, because `printHalfOf` passes `header` and `sub`
 * on unchanged.
 */
interface Font {
  readonly family: string;
  readonly bold: boolean;
  readonly color: string;
}

/**
 * One look in the short form in which it is written here. `printHalfOf` adds what the designs have
 * in common, so a value that should differ between designs needs a field here first.
 */
interface Design {
  readonly name: string;
  /**
   * Upper end of the range for fitted text, in points; the lower end is 7 for every design.
   */
  readonly largestPt: number;
  readonly header: Font;
  readonly sub: Font;
  /**
   * Passed on unchanged, as are `grid` and `card`, so their keys have to be those of the paper
   * format.
   */
  readonly number: { readonly color: string; readonly ring: string };
  /**
   * `size` is in points and becomes `sizePt`; the artist is set in capitals, the title is not.
   */
  readonly artist: Font & { readonly size: number };
  readonly title: Font & { readonly size: number };
  /**
   * Share of white laid over the card's colour in each square: 0.06 barely lightens a dark card, 1
   * makes the squares plain white, and 0 leaves the card as it is.
   */
  readonly cellOpacity: number;
  readonly grid: { readonly color: string; readonly widthPt: number };
  readonly card: { readonly bg: string; readonly bgOpacity: number };
  /**
   * `style` becomes the format's `fallback`. The word FREE is handed over with either style.
   */
  readonly free: { readonly style: 'star' | 'text'; readonly fill: string; readonly color: string };
}

const plain = (family: string, color: string): Font => ({ family, color, bold: false });
const bold = (family: string, color: string): Font => ({ family, color, bold: true });

/**
 * The order here is the order of both the names and the finished themes. A new entry also has to
 * pass `normaliseTheme` without problems, or `designerThemes` throws.
 */
const DESIGNS: readonly Design[] = [
  {
    name: 'Midnight Gold',
    largestPt: 22,
    header: bold('Georgia', '#f6d365'),
    sub: plain('Georgia', '#cbd5e1'),
    number: { color: '#f6d365', ring: '#f6d365' },
    artist: { ...bold('Trebuchet MS', '#f6d365'), size: 10 },
    title: { ...plain('Georgia', '#ffffff'), size: 12 },
    cellOpacity: 0.06,
    grid: { color: '#c9a227', widthPt: 1 },
    card: { bg: '#0b1530', bgOpacity: 1 },
    free: { style: 'star', fill: '#f6d365', color: '#0b1530' },
  },
  {
    name: 'Neon Plum',
    largestPt: 24,
    header: plain('Impact', '#ffd166'),
    sub: plain('Trebuchet MS', '#f8bbd0'),
    number: { color: '#ffffff', ring: '#ff4f9a' },
    artist: { ...bold('Trebuchet MS', '#ff7eb6'), size: 10 },
    title: { ...plain('Impact', '#ffffff'), size: 13 },
    cellOpacity: 0.08,
    grid: { color: '#ff4f9a', widthPt: 1.25 },
    card: { bg: '#2a0a3d', bgOpacity: 1 },
    free: { style: 'text', fill: '#ff4f9a', color: '#ffffff' },
  },
  {
    name: 'Retro Diner',
    largestPt: 20,
    header: bold('Georgia', '#c8102e'),
    sub: plain('Georgia', '#0f766e'),
    number: { color: '#c8102e', ring: '#0f766e' },
    artist: { ...bold('Trebuchet MS', '#0f766e'), size: 10 },
    title: { ...bold('Georgia', '#3b1f1a'), size: 12 },
    cellOpacity: 0.85,
    grid: { color: '#c8102e', widthPt: 1.5 },
    card: { bg: '#fbeed3', bgOpacity: 1 },
    free: { style: 'star', fill: '#c8102e', color: '#fbeed3' },
  },
  {
    name: 'Fresh Mint',
    largestPt: 22,
    header: bold('Trebuchet MS', '#065f46'),
    sub: plain('Trebuchet MS', '#047857'),
    number: { color: '#065f46', ring: '#10b981' },
    artist: { ...bold('Trebuchet MS', '#059669'), size: 10 },
    title: { ...plain('Trebuchet MS', '#064e3b'), size: 12 },
    cellOpacity: 1,
    grid: { color: '#34d399', widthPt: 1.25 },
    card: { bg: '#d9f7e8', bgOpacity: 1 },
    free: { style: 'text', fill: '#047857', color: '#ffffff' },
  },
  {
    name: 'Newsprint',
    largestPt: 22,
    header: bold('Georgia', '#000000'),
    sub: plain('Georgia', '#374151'),
    number: { color: '#000000', ring: '#000000' },
    artist: { ...bold('Courier New', '#4b5563'), size: 9 },
    title: { ...bold('Georgia', '#000000'), size: 12 },
    cellOpacity: 0,
    grid: { color: '#000000', widthPt: 1.5 },
    card: { bg: '#ffffff', bgOpacity: 0 },
    free: { style: 'star', fill: '#000000', color: '#ffffff' },
  },
];

/**
 * Taken from the same list as the themes, so a design added or renamed there needs no change here.
 * It is built on loading and does not check the designs.
 */
export const DESIGNER_THEME_NAMES: readonly string[] = DESIGNS.map(({ name }) => name);

/**
 * Turns a design into the input that `normaliseTheme` expects for paper. Parts whose shape already
 * fits go through as the same objects; the others are spelled out because their keys differ or
 * because a fixed value joins them, such as the white of the squares or the full opacity of the
 * free square's fill.
 */
const printHalfOf = ({ largestPt, header, sub, number, artist, title, cellOpacity, grid, card, free }: Design) => ({
  fit: { minPt: 7, mode: 'max', maxPt: largestPt },
  header,
  sub,
  number,
  artist: { family: artist.family, bold: artist.bold, color: artist.color, sizePt: artist.size, upper: true },
  title: { family: title.family, bold: title.bold, color: title.color, sizePt: title.size, upper: false },
  cell: { bg: '#ffffff', bgOpacity: cellOpacity },
  grid,
  card,
  free: { fallback: free.style, text: 'FREE', fill: free.fill, fillOpacity: 1, color: free.color },
});

/** Fresh records without an id; the library gives each its own. */
export const designerThemes = (): CardTheme[] =>
  DESIGNS.map((design) => {
    // No id and no phone half are given. The check runs again on every call, which also makes each
    // call build its own list.
    const { theme, problems } = normaliseTheme({ name: design.name, print: printHalfOf(design) });
    // The theme would not print as it was designed.
    if (problems.length) {
      // One bad design stops the whole list, so no caller gets a part of it; the message names the
      // design and its problems.
      throw new Error(`Designer theme "${design.name}" has values the format does not allow: ${problems.join(', ')}`);
    }
    return theme;
  });
