/**
 * The measures of a printed card, in points from the top left corner of the sheet. They are the measures of every card
 * printed so far: a host lays new cards beside old ones, so they must not move.
 */
export const FIRST_CARD_Y = 15;
export const PAGE_MARGIN = 15;
export const GRID_MARGIN = 15;
export const HEADER_HEIGHT = 60;
export const GRID_TOP_MARGIN = 10;
export const HEAD_WIDTH = 200;
export const IMAGE_WIDTH = 60;
export const CIRCLE_RADIUS = 25;
export const TEXT_MARGIN = 5;
export const LINE_SPACING = 2;
export const FREE_PADDING = 6;
export const CELL_PADDING = 5;

/** Kept free between a grid and the fold line or the sheet's edge. */
const GRID_BOTTOM_MARGIN = 8;
/** The square of a 4 x 4 card; other grids share its height out. */
const SQUARE_HEIGHT = 78;

/** The smallest size a square's text starts from, whatever a theme says. */
export const MIN_FONT_PT = 7;

export interface Paper {
  /** Points. */
  width: number;
  height: number;
  /** The page's box. In points it would exceed the paper by a hair, and every sheet would bring a blank one. */
  box: { width: string; height: string };
  cssName: string;
  printName: string;
}

export const PAPER = {
  A4: { width: 595.28, height: 841.89, box: { width: '210mm', height: '297mm' }, cssName: 'A4', printName: 'A4' },
  Letter: { width: 612, height: 792, box: { width: '8.5in', height: '11in' }, cssName: 'letter', printName: 'Letter' },
} satisfies Record<string, Paper>;

export const paperFor = (name: unknown): Paper => (name === 'Letter' ? PAPER.Letter : PAPER.A4);

export const cellHeightFor = (size: number, paper: Paper): number => {
  const room = paper.height / 2 - FIRST_CARD_Y - HEADER_HEIGHT - GRID_TOP_MARGIN - GRID_BOTTOM_MARGIN;
  return Math.max(1, Math.min(Math.floor((SQUARE_HEIGHT * 4) / size), Math.floor(room / size)));
};

/** Text shrinks with the squares of grids beyond 4 x 4. */
export const fontScaleFor = (size: number): number => Math.min(1, 4 / size);

/** A measure as the page writes it: three decimals at most. */
export const measure = (value: number): string => String(Number(value.toFixed(3)));

/** The ten corners of a five-pointed star that points up. */
export const starPoints = (x: number, y: number, outer: number, inner = 0.4 * outer): [number, number][] =>
  Array.from({ length: 10 }, (_, corner) => {
    const radius = corner % 2 ? inner : outer;
    const angle = (corner * Math.PI) / 5 - Math.PI / 2;
    return [x + radius * Math.cos(angle), y + radius * Math.sin(angle)];
  });
