import { FREE_CELL_ID } from '../common/cards/grid.ts';
import { draw } from '../common/shuffle.ts';

/** What stands in the free square, as every card stores it. */
export const FREE_CELL = { id: FREE_CELL_ID, title: '★', artist: '' } as const;

export const songsNeeded = (size: number, freeSquare: boolean) => size * size - Number(freeSquare);

/** The free square's row and column, from the top left corner. */
const middleOf = (size: number) => Math.floor(size / 2);

/**
 * Cuts the songs into one run of neighbours for each column, as even as they go. Every card of the deck draws a column
 * from the same run, so a song is always to be found in the same column.
 */
export const columnRuns = <Song>(songs: readonly Song[], size: number, freeSquare: boolean): Song[][] => {
  const justEnough = freeSquare && songs.length === songsNeeded(size, freeSquare);
  const lengthOf = (column: number) => {
    if (justEnough) return size - Number(column === middleOf(size));
    return Math.floor(songs.length / size) + Number(column < songs.length % size);
  };
  let from = 0;
  return Array.from({ length: size }, (_, column) => {
    const run = songs.slice(from, from + lengthOf(column));
    from += run.length;
    return run;
  });
};

/** One card as rows of songs; `free`, when given, takes the free square. The runs keep their songs, in another order. */
export const dealCard = <Song>(runs: Song[][], free?: Song): Song[][] => {
  const size = runs.length;
  const middle = middleOf(size);
  const columns = runs.map((run, column) =>
    free !== undefined && column === middle ? draw(run, size - 1).toSpliced(middle, 0, free) : draw(run, size),
  );
  return columns.map((_, row) => columns.map((column) => column[row] as Song));
};
