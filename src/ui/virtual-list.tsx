/*
 * The `<ul>` is as tall as all rows together, so the scrollbar fits the whole list, while
 * `useVisibleRows` watches the scroller and says which slice of rows to place in it by hand.
 */
import clsx from 'clsx';
import { type ReactNode, useRef } from 'react';
import { useVisibleRows } from './use-visible-rows.ts';

/** Thousands of equally high rows, of which only the visible ones are drawn. It fills the height it is given. */
export const VirtualList = <Row,>({
  label,
  rows,
  rowKey,
  rowHeight,
  children,
  className,
}: {
  label: string;
  rows: readonly Row[];
  rowKey: (row: Row) => string | number;
  /** In pixels. */
  rowHeight: number;
  children: (row: Row, index: number) => ReactNode;
  className?: string;
}) => {
  const scroller = useRef<HTMLDivElement>(null);
  // `last` is exclusive. With 100 rows of 40 pixels, scrolled to 800 in a box 400 high, `first` is
  // 20 - 8 = 12 and `last` 30 + 8 = 38.
  const { first, last } = useVisibleRows(scroller, rows.length, rowHeight);
  return (
    <div ref={scroller} className={clsx('min-h-0 flex-1 overflow-y-auto', className)}>
      <ul aria-label={label} className="relative" style={{ height: rows.length * rowHeight }}>
        {rows.slice(first, last).map((row, offset) => (
          <li
            key={rowKey(row)}
            aria-setsize={rows.length}
            aria-posinset={first + offset + 1}
            className="absolute inset-x-0"
            style={{ top: (first + offset) * rowHeight, height: rowHeight }}
          >
            {children(row, first + offset)}
          </li>
        ))}
      </ul>
    </div>
  );
};
