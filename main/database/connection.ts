import { DatabaseSync, type SQLInputValue, type StatementSync } from 'node:sqlite';

/** The one open connection of the run; unset until the start opens the file. */
export let db: DatabaseSync | undefined;

let statements = new Map<string, StatementSync>();

/** Opens `path` as the run's database, with foreign keys on. */
export const openConnection = (path: string): DatabaseSync => {
  closeConnection();
  db = new DatabaseSync(path);
  return db;
};

export const closeConnection = () => {
  statements = new Map();
  db?.close();
  db = undefined;
};

const statement = (sql: string): StatementSync => {
  if (!db) throw new Error('The database is not open');
  let prepared = statements.get(sql);
  if (!prepared) {
    prepared = db.prepare(sql);
    statements.set(sql, prepared);
  }
  return prepared;
};

export type Values = readonly SQLInputValue[];
export type { SQLInputValue };

/** Every row of a question, as plain records. */
export const rows = <Row>(sql: string, ...values: Values): Row[] =>
  statement(sql)
    .all(...values)
    .map((row) => ({ ...row }) as Row);

/** The first row of a question, or undefined. */
export const row = <Row>(sql: string, ...values: Values): Row | undefined => {
  const found = statement(sql).get(...values);
  return found && ({ ...found } as Row);
};

/** Runs one writing statement and tells how many rows it changed. */
export const run = (sql: string, ...values: Values): number => Number(statement(sql).run(...values).changes);

let depth = 0;

/**
 * Runs `work` whole or not at all. A transaction inside another one becomes a savepoint, so a function that needs one can
 * be called from anywhere. The work is synchronous: nothing else of the core runs between its statements.
 */
export const transaction = <Result>(work: () => Result): Result => {
  if (!db) throw new Error('The database is not open');
  const name = `nested${depth}`;
  const nested = depth > 0;
  db.exec(nested ? `SAVEPOINT ${name}` : 'BEGIN IMMEDIATE');
  depth += 1;
  try {
    const result = work();
    db.exec(nested ? `RELEASE ${name}` : 'COMMIT');
    return result;
  } catch (error) {
    // A full disk ends the transaction by itself; there is nothing left to roll back then.
    if (db.isTransaction) db.exec(nested ? `ROLLBACK TO ${name}; RELEASE ${name}` : 'ROLLBACK');
    throw error;
  } finally {
    depth -= 1;
  }
};
