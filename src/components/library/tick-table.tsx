import type { ReactNode } from 'react';
import { Checkbox, VirtualTable } from '../../ui/index.ts';

const TICK_ROW_HEIGHT = 44;
const HEAD_HEIGHT = 46;

/** High enough for so many rows, but never more than a part of the window. */
export const tickTableHeight = (rows: number) => ({
  height: `min(46vh, 100vh - 25rem, ${HEAD_HEIGHT + rows * TICK_ROW_HEIGHT}px)`,
});

/** A long list to tick rows in: a press anywhere on a row ticks it, as the space bar does. */
export const TickTable = <Row,>({
  label,
  head,
  rows,
  rowId,
  rowKey = rowId,
  rowName,
  ticked,
  onTick,
  isLocked = () => false,
  empty,
  children,
}: {
  label: string;
  /** Stands above the rows. */
  head: ReactNode;
  rows: readonly Row[];
  /** What is ticked. */
  rowId: (row: Row) => string;
  /** Tells rows apart where several stand for one thing, and are ticked together. */
  rowKey?: (row: Row) => string;
  rowName: (row: Row) => string;
  ticked: ReadonlySet<string>;
  onTick: (ticked: ReadonlySet<string>) => void;
  /** A row that stays as it is. */
  isLocked?: (row: Row) => boolean;
  empty?: ReactNode;
  children: (row: Row) => ReactNode;
}) => {
  const toggle = (row: Row) => {
    if (!isLocked(row)) onTick(ticked.symmetricDifference(new Set([rowId(row)])));
  };
  const isTicked = (row: Row) => ticked.has(rowId(row));
  return (
    <VirtualTable
      label={label}
      rows={rows}
      rowKey={rowKey}
      rowHeight={TICK_ROW_HEIGHT}
      onPick={toggle}
      isPicked={isTicked}
      empty={empty && <p className="px-4 py-8 text-center text-muted">{empty}</p>}
      columns={[
        {
          id: 'row',
          title: label,
          head,
          cell: (row) => (
            <span className="flex items-center gap-3">
              <Checkbox
                tabIndex={-1}
                aria-label={rowName(row)}
                checked={isTicked(row)}
                disabled={isLocked(row)}
                onChange={() => toggle(row)}
              />
              {children(row)}
            </span>
          ),
        },
      ]}
    />
  );
};
