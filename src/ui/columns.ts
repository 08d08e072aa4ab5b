import type { ReactNode } from 'react';

export interface Column<Row> {
  readonly id: string;
  readonly title: string;
  /** Drawn in place of the title: a checkbox above a column of them. */
  readonly head?: ReactNode;
  readonly cell: (row: Row) => ReactNode;
  /** A track of a CSS grid: "6rem", "minmax(12rem, 2fr)"; an equal share without it. */
  readonly width?: string;
  readonly align?: 'start' | 'end';
}

/**
 * The tracks of a table, and the one in which each column lies. Where a column ends at the line at which the next one
 * begins, an empty track between them doubles the gap, so that "4:05" and "Rock" don't read as one.
 */
export const tableGrid = <Row>(columns: readonly Column<Row>[]) => {
  const tracks: string[] = [];
  const places = columns.map(({ width = 'minmax(0, 1fr)', align }, index) => {
    if (columns[index - 1]?.align === 'end' && align !== 'end') tracks.push('0');
    return { gridColumn: tracks.push(width) };
  });
  return { template: tracks.join(' '), places };
};
