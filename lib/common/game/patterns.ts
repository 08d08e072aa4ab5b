/** Which cards win: the one set of rules for the core, the console and the Game Window. */
import { type CardCell, type CardGrid, isFreeCell } from '../cards/grid.ts';

/** "cross" is both diagonals; "d-horizontal" and "d-vertical" are any two rows or columns. */
export const PATTERN_TYPES = [
  'horizontal',
  'vertical',
  'diagonal',
  'cross',
  'corners',
  'full',
  'd-horizontal',
  'd-vertical',
  'custom',
] as const;

export type PatternType = (typeof PATTERN_TYPES)[number];

/** The rows of a pattern of the host's own: true where the square must be marked. */
export type PatternMask = readonly (readonly boolean[])[];

/** Counted from the card's top left corner. */
export type Square = readonly [row: number, column: number];

const upTo = (count: number): number[] => Array.from({ length: count }, (_, index) => index);

/** Every two different lines of a card, the first one first. */
export const linePairs = (size: number): [number, number][] =>
  upTo(size).flatMap((first) =>
    upTo(size)
      .slice(first + 1)
      .map((second): [number, number] => [first, second]),
  );

const rowsOf = (size: number): Square[][] => upTo(size).map((row) => upTo(size).map((column) => [row, column]));
const columnsOf = (size: number): Square[][] => upTo(size).map((column) => upTo(size).map((row) => [row, column]));
const diagonalsOf = (size: number): Square[][] => [
  upTo(size).map((index) => [index, index]),
  upTo(size).map((index) => [index, size - 1 - index]),
];
const pairsOf = (lines: Square[][]): Square[][] =>
  linePairs(lines.length).map((pair) => pair.flatMap((line) => lines[line] ?? []));

const cornersOf = (size: number): Square[] => [
  [0, 0],
  [0, size - 1],
  [size - 1, 0],
  [size - 1, size - 1],
];

const SHAPES: Record<Exclude<PatternType, 'custom'>, (size: number) => Square[][]> = {
  horizontal: rowsOf,
  vertical: columnsOf,
  diagonal: diagonalsOf,
  cross: (size) => [diagonalsOf(size).flat()],
  corners: (size) => [cornersOf(size)],
  full: (size) => [rowsOf(size).flat()],
  'd-horizontal': (size) => pairsOf(rowsOf(size)),
  'd-vertical': (size) => pairsOf(columnsOf(size)),
};

/** Without `Object.hasOwn`, which phones of a few years ago lack. */
const isShape = (patternType: string): patternType is keyof typeof SHAPES => Object.keys(SHAPES).includes(patternType);

/**
 * Every set of squares that wins a pattern on cards of this size, in the order in which they are tried; null for "custom",
 * which only its mask knows, and for a type that there is not. On an odd size the cross names the centre twice.
 */
export const candidateSets = (patternType: string, size: number): Square[][] | null =>
  isShape(patternType) ? SHAPES[patternType](size) : null;

export const maskSquares = (mask: PatternMask): Square[] =>
  mask.flatMap((row, rowIndex) =>
    Array.isArray(row) ? row.flatMap((required, column): Square[] => (required ? [[rowIndex, column]] : [])) : [],
  );

/** As `candidateSets`, the host's own patterns included. A mask that was drawn for another size has no winning squares. */
export const patternLines = (
  patternType: string | null | undefined,
  size: number,
  mask?: PatternMask | null,
): Square[][] => {
  if (patternType !== 'custom') return candidateSets(patternType ?? '', size) ?? [];
  if (!Array.isArray(mask) || mask.length !== size) return [];
  const squares = maskSquares(mask);
  return squares.length > 0 && squares.every(([, column]) => column < size) ? [squares] : [];
};

/** The free square always is; a square that the card lacks never. */
export const isMarked = (cell: Pick<CardCell, 'id'> | null | undefined, played: ReadonlySet<string>): boolean =>
  !!cell && (isFreeCell(cell) || played.has(cell.id));

/** The first complete set of squares; empty when the card has not won. The card's own size decides, no stored one. */
export const winningCells = (
  grid: CardGrid,
  playedVideoIds: readonly string[] | null | undefined,
  patternType: string | null | undefined,
  customMask?: PatternMask | null,
): Square[] => {
  const played = new Set(playedVideoIds);
  const lines = patternLines(patternType, grid.length, customMask);
  return lines.find((line) => line.every(([row, column]) => isMarked(grid[row]?.[column], played))) ?? [];
};

/** The one win check. */
export const checkWinner = (...check: Parameters<typeof winningCells>): boolean => winningCells(...check).length > 0;

export interface CardVerdict {
  cardNumber: number;
  isWin: boolean;
  /** A check has confirmed this win before: there is no second prize for it. */
  wonBefore?: true;
}

/** The verdict of each card that a player holds, in the order given. */
export const judgeCards = (
  cards: readonly { readonly cardNumber: number; readonly grid: CardGrid }[],
  playedVideoIds: readonly string[] | null | undefined,
  patternType: string | null | undefined,
  customMask?: PatternMask | null,
): CardVerdict[] =>
  cards.map(({ cardNumber, grid }) => ({
    cardNumber,
    isWin: checkWinner(grid, playedVideoIds, patternType, customMask),
  }));

/** What a page asks the core to judge. */
export interface PatternCheck {
  grid: CardGrid;
  /** The songs played so far. */
  playedVideoIds?: readonly string[] | null;
  patternType?: string | null;
  customMask?: PatternMask | null;
}
