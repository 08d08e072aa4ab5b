export type QueueMove = 'up' | 'down' | 'top' | 'bottom';

/** Every order is equally likely. */
export const shuffled = <Row>(rows: readonly Row[]): Row[] => {
  const mixed: Row[] = [];
  for (const row of rows) {
    const place = Math.floor(Math.random() * (mixed.length + 1));
    mixed.splice(place, 0, row);
  }
  return mixed;
};

export const moved = <Row>(rows: readonly Row[], index: number, move: QueueMove): Row[] => {
  const others = rows.toSpliced(index, 1);
  const place = { up: Math.max(0, index - 1), down: index + 1, top: 0, bottom: others.length }[move];
  return others.toSpliced(place, 0, ...rows.slice(index, index + 1));
};
