/*
 * Supplies the sample cards of the phone preview and decides how each square looks at each stage.
 * sampleCard hands out a prebuilt card for a grid type, and phoneSquareState takes that card back
 * with a position and a stage. Nothing is random or stored between calls, so the same input gives
 * the same picture.
 */
import type { GridType } from '../../../../lib/common/themes/answers.ts';

/** What the preview shows: a game going on, one square missing, a winning line, doubles, or a message. */
export type Stage = 'play' | 'next' | 'win' | 'doubles' | 'message';
export type SquareState = 'plain' | 'marked' | 'free' | 'next' | 'win' | 'double';

export interface PreviewSquare {
  readonly title: string;
  readonly free: boolean;
}
export type PreviewCard = readonly (readonly PreviewSquare[])[];

export const PREVIEW_GRID_TYPES = [
  { id: '4x4', label: '4 x 4', size: 4, free: false },
  { id: '5x5', label: '5 x 5', size: 5, free: false },
  { id: '5x5-free', label: '5 x 5 with a free square', size: 5, free: true },
] as const satisfies readonly { id: GridType; label: string; size: number; free: boolean }[];

const SAMPLE_TITLES = [
  ['Dancing Queen', 'Africa', 'Believe', '1999', 'Jolene'],
  ['Take On Me', 'Happy', 'Sweet Caroline', 'Hello', 'September'],
  ['Y.M.C.A.', 'Valerie', 'Respect', 'Thriller', 'Mr. Brightside'],
  ['I Will Survive', 'Roar', 'Billie Jean', 'Wonderwall', 'Waterloo'],
  ['Uptown Funk', 'Angels', 'Halo', 'Karma Chameleon', 'Rosanna'],
] as const;

/** Made once: the preview fits the titles of a card anew whenever it is given another one. */
const SAMPLE_CARDS: ReadonlyMap<GridType, PreviewCard> = new Map(
  PREVIEW_GRID_TYPES.map(({ id, size, free }) => {
    // For size 5 this is 2, the middle row and column. For size 4 there is no middle square, and
    // the value goes unused because free is false there.
    const centre = Math.floor(size / 2);
    const card = SAMPLE_TITLES.slice(0, size).map((titles, row) =>
      titles.slice(0, size).map((title, column) => {
        const isFree = free && row === centre && column === centre;
        return { title: isFree ? '★' : title, free: isFree };
      }),
    );
    return [id, card];
  }),
);

/**
 * A grid type without a sample gives an empty card, so callers get no rows rather than undefined.
 */
export const sampleCard = (gridType: GridType): PreviewCard => SAMPLE_CARDS.get(gridType) ?? [];

const LINE = 1;

/** Marks spread over the card as they are in the middle of a game. */
const isSampleMarked = (row: number, column: number, size: number) =>
  (row * 3 + column * 2) % 5 === 0 || (row === size - 1 && column === 1);

const isDouble = (row: number, column: number) => (row === 0 && column === 1) || (row === 2 && column === 3);

/**
 * The order of the checks matters: the winning row comes first, then the free square, then the
 * stage's own squares, then ordinary marks.
 */
export const phoneSquareState = (card: PreviewCard, row: number, column: number, stage: Stage): SquareState => {
  const size = card.length;
  if (stage === 'win' && row === LINE) return 'win';
  if (card[row]?.[column]?.free) return 'free';
  // One square short of a line: on a 4 x 4 card, columns 0 to 2 of row 1 are marked and column 3
  // is next.
  if (stage === 'next' && row === LINE) return column === size - 1 ? 'next' : 'marked';
  const marked = isSampleMarked(row, column, size);
  // Checked before the marks are used, so a double shows as one whether or not it is marked.
  if (stage === 'doubles' && isDouble(row, column)) return 'double';
  // Row 1 has already been answered for these two stages, so only the other rows get here.
  if (stage === 'next' || stage === 'win') return marked ? 'marked' : 'plain';
  return marked || (row === LINE && column < 2) ? 'marked' : 'plain';
};
