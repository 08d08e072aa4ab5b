/** One square of a card. Only the id carries meaning: the texts are the song's wording when the deck was generated. */
export interface CardCell {
  /** The song's id, or `FREE_CELL_ID`. */
  id: string;
  title: string;
  artist: string | null;
}

/** The rows of a card from the top, each from the left. */
export type CardGrid = CardCell[][];

export const FREE_CELL_ID = '__free__';

/** Tells a stored card's free square. A song titled "FREE" is still a song. */
export const isFreeCell = (cell: { id?: unknown } | null | undefined): boolean => cell?.id === FREE_CELL_ID;

/** "4×4", or "5×5★" with the free square. */
export const gridLabel = (size: number, freeSquare: unknown): string => `${size}×${size}${freeSquare ? '★' : ''}`;

/** The sizes that a card can be drawn in. */
export const isGridSize = (size: unknown): size is number =>
  Number.isInteger(size) && Number(size) >= 3 && Number(size) <= 6;

/** Cards of 3 x 3 are for phones only. */
export const isPrintableGrid = (size: number): boolean => size !== 3;
