/**
 * Builds a reordered copy of a queue: one row is lifted out and put in again, and the array passed
 * in stays as it was.
 */
export type QueueMove = 'up' | 'down' | 'top' | 'bottom';

export const moved = <Row>(rows: readonly Row[], index: number, move: QueueMove): Row[] => {
  const others = rows.toSpliced(index, 1);
  // Places count in the list without the row. Moving the last of 3 rows down gives place 3, past
  // the 2 others, and toSpliced then simply appends.
  const place = { up: Math.max(0, index - 1), down: index + 1, top: 0, bottom: others.length }[move];
  return others.toSpliced(place, 0, ...rows.slice(index, index + 1));
};
