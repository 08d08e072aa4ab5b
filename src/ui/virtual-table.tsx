import clsx from 'clsx';
import { type KeyboardEvent, type ReactNode, type Ref, useRef, useState } from 'react';
import { flushSync } from 'react-dom';
import { type Column, tableGrid } from './columns.ts';
import { useVisibleRows } from './use-visible-rows.ts';

/** Cuts a long text, but not the focus ring around a control. */
const cell = 'min-w-0 overflow-clip text-ellipsis whitespace-nowrap [overflow-clip-margin:0.375rem]';

/** A row's own button, tick box or field takes the presses on it. */
const isControl = (target: EventTarget) => target instanceof Element && target.closest('button, label, input') !== null;

/** A search begins at the top of what it finds. Otherwise, when the current row goes, the next one takes its place. */
const isNarrowing = () => document.activeElement?.matches('[type="search"], select') ?? false;

/**
 * Thousands of rows in columns, of which only the visible ones are drawn. It fills the height it is given.
 * One row is the current one: the arrow keys, Page Up and Down, Home and End move it, Enter and a double click open it,
 * the space bar picks it.
 */
export const VirtualTable = <Row,>({
  ref,
  label,
  columns,
  rows,
  rowKey,
  rowHeight = 48,
  onOpen,
  onPick,
  isPicked,
  headless,
  empty,
}: {
  /** The list as a whole: the focus given to it goes to its current row. */
  ref?: Ref<HTMLDivElement>;
  label: string;
  columns: readonly Column<Row>[];
  /** As they are to be shown. */
  rows: readonly Row[];
  rowKey: (row: Row) => string | number;
  /** In pixels. */
  rowHeight?: number;
  onOpen?: (row: Row) => void;
  /** Where rows can't be opened, a press on one picks it too. */
  onPick?: (row: Row) => void;
  isPicked?: (row: Row) => boolean;
  /** The column titles are only spoken. */
  headless?: boolean;
  /** In place of the rows when there are none. */
  empty?: ReactNode;
}) => {
  const scroller = useRef<HTMLDivElement>(null);
  const [currentKey, setCurrentKey] = useState<string | number | null>(null);
  const { first, last } = useVisibleRows(scroller, rows.length, rowHeight);
  const grid = tableGrid(columns);
  const template = { gridTemplateColumns: grid.template };

  const lastCurrent = useRef(0);
  const found = rows.findIndex((row) => rowKey(row) === currentKey);
  const instead = isNarrowing() ? 0 : Math.min(lastCurrent.current, rows.length - 1);
  const current = found < 0 ? Math.max(0, instead) : found;
  lastCurrent.current = current;
  // The current row is drawn wherever the list is scrolled to, so that the keyboard never loses its place.
  const shown = rows.slice(first, last).map((row, offset) => ({ row, index: first + offset }));
  const currentRow = rows[current];
  if (currentRow !== undefined && (current < first || current >= last)) shown.push({ row: currentRow, index: current });

  const moveTo = (index: number) => {
    const row = rows[index];
    const box = scroller.current;
    if (row === undefined || !box) return;
    // At once, so that the next key already reaches this row.
    flushSync(() => setCurrentKey(rowKey(row)));
    const top = index * rowHeight;
    if (top < box.scrollTop) box.scrollTop = top;
    if (top + rowHeight > box.scrollTop + box.clientHeight) box.scrollTop = top + rowHeight - box.clientHeight;
    box.querySelector<HTMLElement>(`[data-row="${index}"]`)?.focus({ preventScroll: true });
  };

  const press = (event: KeyboardEvent, row: Row, index: number) => {
    if (event.target !== event.currentTarget) return;
    const page = Math.max(1, Math.floor((scroller.current?.clientHeight ?? 0) / rowHeight) - 1);
    const last = rows.length - 1;
    const moves: Record<string, number> = {
      ArrowDown: Math.min(last, index + 1),
      ArrowUp: Math.max(0, index - 1),
      PageDown: Math.min(last, index + page),
      PageUp: Math.max(0, index - page),
      Home: 0,
      End: last,
    };
    const target = moves[event.key];
    if (target !== undefined) moveTo(target);
    else if (event.key === 'Enter' && onOpen) onOpen(row);
    else if (event.key === ' ' && onPick) onPick(row);
    else return;
    event.preventDefault();
  };

  return (
    // biome-ignore lint/a11y/useSemanticElements: rows that are placed by hand can't be rows of a <table>
    <div
      ref={ref}
      role="grid"
      tabIndex={-1}
      onFocus={({ target, currentTarget }) => {
        if (target === currentTarget) moveTo(current);
      }}
      aria-label={label}
      aria-rowcount={rows.length + 1}
      className="flex min-h-0 flex-1 flex-col rounded-card border border-line bg-surface"
    >
      {/* biome-ignore lint/a11y/useSemanticElements: see above */}
      <div
        role="row"
        tabIndex={-1}
        aria-rowindex={1}
        style={template}
        className={
          headless
            ? 'sr-only'
            : 'grid h-11 shrink-0 items-center gap-x-4 overflow-y-scroll border-line border-b px-4 text-muted text-small [&::-webkit-scrollbar-thumb]:bg-transparent'
        }
      >
        {columns.map((column, index) => (
          // biome-ignore lint/a11y/useSemanticElements: see above
          <div
            key={column.id}
            style={grid.places[index]}
            role="columnheader"
            tabIndex={-1}
            aria-label={column.title}
            className={clsx(cell, 'font-semibold', column.align === 'end' && 'text-right')}
          >
            {column.head ?? column.title}
          </div>
        ))}
      </div>
      <div ref={scroller} className="min-h-0 flex-1 overflow-y-scroll">
        {rows.length === 0 && empty}
        <div role="presentation" className="relative" style={{ height: rows.length * rowHeight }}>
          {shown.map(({ row, index }) => (
            // biome-ignore lint/a11y/useSemanticElements: see above
            <div
              key={rowKey(row)}
              role="row"
              data-row={index}
              aria-rowindex={index + 2}
              aria-selected={isPicked?.(row)}
              tabIndex={index === current ? 0 : -1}
              style={{ ...template, top: index * rowHeight, height: rowHeight }}
              className={clsx(
                'absolute inset-x-0 grid items-center gap-x-4 border-line border-b px-4 focus-visible:-outline-offset-3 aria-selected:bg-raised',
                (onOpen || onPick) && 'hover:bg-raised',
              )}
              onFocus={() => setCurrentKey(rowKey(row))}
              onClick={(event) => {
                if (isControl(event.target)) return;
                if (!onOpen) onPick?.(row);
                else if (event.detail === 2) onOpen(row);
              }}
              onKeyDown={(event) => press(event, row, index)}
            >
              {columns.map((column, place) => (
                // biome-ignore lint/a11y/useSemanticElements: see above
                <div
                  key={column.id}
                  style={grid.places[place]}
                  role="gridcell"
                  tabIndex={-1}
                  className={clsx(cell, column.align === 'end' && 'text-right tabular-nums')}
                >
                  {column.cell(row)}
                </div>
              ))}
            </div>
          ))}
        </div>
      </div>
    </div>
  );
};
