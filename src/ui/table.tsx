import clsx from 'clsx';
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
export const tableGrid = <Row,>(columns: readonly Column<Row>[]) => {
  const tracks: string[] = [];
  const places = columns.map(({ width = 'minmax(0, 1fr)', align }, index) => {
    if (columns[index - 1]?.align === 'end' && align !== 'end') tracks.push('0');
    return { gridColumn: tracks.push(width) };
  });
  return { template: tracks.join(' '), places };
};

/** A short list in columns. Hundreds of rows and more belong into a `VirtualTable`, which takes the same columns. */
export const Table = <Row,>({
  label,
  columns,
  rows,
  rowKey,
}: {
  label: string;
  columns: readonly Column<Row>[];
  rows: readonly Row[];
  rowKey: (row: Row) => string | number;
}) => {
  const { template, places } = tableGrid(columns);
  return (
    <table
      aria-label={label}
      // The head stays in sight, and no control that gets the focus hides behind it.
      className="grid w-full gap-x-4 [&_button]:scroll-mt-12"
      style={{ gridTemplateColumns: template }}
    >
      <thead className="contents">
        <tr className="sticky top-0 z-1 col-span-full grid h-10 bg-surface grid-cols-subgrid items-center border-line border-b px-3 text-left text-muted text-small">
          {columns.map((column, index) => (
            <th
              key={column.id}
              style={places[index]}
              scope="col"
              aria-label={column.title}
              className={clsx('min-w-0 truncate font-semibold', column.align === 'end' && 'text-right')}
            >
              {column.head ?? column.title}
            </th>
          ))}
        </tr>
      </thead>
      <tbody className="contents">
        {rows.map((row) => (
          <tr
            key={rowKey(row)}
            className="col-span-full grid min-h-12 grid-cols-subgrid items-center border-line border-b px-3 py-1.5 last:border-0"
          >
            {columns.map((column, index) => (
              <td
                key={column.id}
                style={places[index]}
                className={clsx('min-w-0', column.align === 'end' && 'text-right tabular-nums')}
              >
                {column.cell(row)}
              </td>
            ))}
          </tr>
        ))}
      </tbody>
    </table>
  );
};
