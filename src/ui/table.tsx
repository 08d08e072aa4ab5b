import clsx from 'clsx';
import { ArrowDown, ArrowUp } from 'lucide-react';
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
  /** What the column is sorted by; without it the header can't be pressed. */
  readonly sortBy?: (row: Row) => string | number | null | undefined;
}

export interface Sort {
  readonly column: string;
  readonly descending: boolean;
}

export const nextSort = (sort: Sort | null, column: string): Sort => ({
  column,
  descending: sort?.column === column && !sort.descending,
});

const texts = new Intl.Collator(undefined, { numeric: true, sensitivity: 'base' });

/** The rows as the host sorted them; what has no value stands last either way, and equal rows keep their order. */
export const sortRows = <Row,>(rows: readonly Row[], columns: readonly Column<Row>[], sort: Sort | null) => {
  const sortBy = columns.find(({ id }) => id === sort?.column)?.sortBy;
  if (!sort || !sortBy) return rows;
  const turn = sort.descending ? -1 : 1;
  return rows
    .map((row) => ({ row, value: sortBy(row) }))
    .sort((a, b) => {
      const missing = Number(a.value == null || a.value === '') - Number(b.value == null || b.value === '');
      if (missing || a.value == null || b.value == null) return missing;
      return typeof a.value === 'number' && typeof b.value === 'number'
        ? turn * (a.value - b.value)
        : turn * texts.compare(String(a.value), String(b.value));
    })
    .map(({ row }) => row);
};

export const gridColumns = <Row,>(columns: readonly Column<Row>[]) =>
  columns.map(({ width }) => width ?? 'minmax(0, 1fr)').join(' ');

/** The text of a header, which sorts by its column when pressed. */
export const HeaderLabel = <Row,>({
  column,
  sort,
  onSort,
}: {
  column: Column<Row>;
  sort: Sort | null | undefined;
  onSort: ((sort: Sort) => void) | undefined;
}) => {
  if (column.head) return column.head;
  if (!column.sortBy || !onSort) return column.title;
  const current = sort?.column === column.id;
  const Arrow = current && sort.descending ? ArrowDown : ArrowUp;
  return (
    <button
      type="button"
      onClick={() => onSort(nextSort(sort ?? null, column.id))}
      className={clsx(
        'group/sort -mx-1.5 inline-flex h-8 max-w-full items-center gap-1 rounded-small px-1.5 hover:bg-raised hover:text-ink',
        column.align === 'end' && 'flex-row-reverse',
        current && 'text-ink',
      )}
    >
      <span className="truncate">{column.title}</span>
      <Arrow aria-hidden className={clsx('size-4 shrink-0', !current && 'opacity-0 group-hover/sort:opacity-60')} />
    </button>
  );
};

export const sortState = (column: string, sort: Sort | null | undefined) =>
  sort?.column === column ? (sort.descending ? 'descending' : 'ascending') : undefined;

/** A short list in columns. Hundreds of rows and more belong into a `VirtualTable`, which takes the same columns. */
export const Table = <Row,>({
  label,
  columns,
  rows,
  rowKey,
  sort,
  onSort,
  className,
}: {
  label: string;
  columns: readonly Column<Row>[];
  rows: readonly Row[];
  rowKey: (row: Row) => string | number;
  sort?: Sort | null;
  onSort?: (sort: Sort) => void;
  className?: string;
}) => (
  <table
    aria-label={label}
    className={clsx('grid w-full gap-x-4', className)}
    style={{ gridTemplateColumns: gridColumns(columns) }}
  >
    <thead className="contents">
      <tr className="col-span-full grid h-10 grid-cols-subgrid items-center border-line border-b px-3 text-left text-muted text-small">
        {columns.map((column) => (
          <th
            key={column.id}
            scope="col"
            aria-label={column.title}
            aria-sort={sortState(column.id, sort)}
            className={clsx('min-w-0 truncate font-semibold', column.align === 'end' && 'text-right')}
          >
            <HeaderLabel column={column} sort={sort} onSort={onSort} />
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
          {columns.map((column) => (
            <td key={column.id} className={clsx('min-w-0', column.align === 'end' && 'text-right tabular-nums')}>
              {column.cell(row)}
            </td>
          ))}
        </tr>
      ))}
    </tbody>
  </table>
);
