import { db, row } from './connection.ts';

/**
 * Keeps what `read` makes of the database until anything is written to it: for what hundreds of phones ask at once.
 * The answer is shared, so nobody may change it.
 */
export const untilNextWrite = <Value>(read: () => Value): (() => Value) => {
  let kept: { value: Value; database: typeof db; writes: number | undefined } | undefined;
  const writes = () => row<{ count: number }>('SELECT total_changes() AS count')?.count;
  return () => {
    // What a transaction has written so far may be undone.
    if (db?.isTransaction) return read();
    if (!kept || kept.database !== db || kept.writes !== writes()) {
      const value = read();
      kept = { value, database: db, writes: writes() };
    }
    return kept.value;
  };
};
