import { DatabaseSync, type SQLInputValue, type StatementSync } from 'node:sqlite';

/** The one open connection of the run; unset until the start opens the file. */
export let db: DatabaseSync | undefined;

let statements = new Map<string, StatementSync>();

/** How long another program may keep the file, as a backup does. The whole core waits with it. */
const BUSY_FOR_MS = 2000;

/** What the host can do something about, by SQLite's primary result code. */
const TROUBLES = new Map([
  [5, 'Another program is using the database of Tavelo Bingo. Close it, then try again.'],
  [13, 'The disk is full. Free some space on it.'],
]);

/** Asks the database for something, and says in plain words what is wrong around it. */
const ask = <Answer>(question: () => Answer): Answer => {
  try {
    return question();
  } catch (error) {
    const trouble = TROUBLES.get(((error as { errcode?: number }).errcode ?? 0) % 256);
    throw trouble ? new Error(trouble, { cause: error }) : error;
  }
};

/**
 * Opens `path` as the run's database, with foreign keys on. The journal stays SQLite's own beside the file, so that a
 * closed file is complete by itself and a copy of it is a backup.
 */
export const openConnection = (path: string): DatabaseSync => {
  closeConnection();
  const opened = new DatabaseSync(path, { timeout: BUSY_FOR_MS });
  try {
    // Gig laptops lose power. Everywhere but on a Mac a finished write is on the disk; there it takes this switch.
    opened.exec('PRAGMA fullfsync = ON');
    // The first read tells a database from any other file, and undoes what a crash left half written.
    ask(() => opened.exec('SELECT 1 FROM sqlite_schema'));
  } catch (error) {
    opened.close();
    throw error;
  }
  db = opened;
  return db;
};

export const closeConnection = () => {
  statements = new Map();
  db?.close();
  db = undefined;
};

let depth = 0;

const openDatabase = (): DatabaseSync => {
  if (!db) throw new Error('The database is not open');
  // A full disk undoes the whole transaction at once. A caller that swallowed that error must not go on outside of it.
  if (depth > 0 && !db.isTransaction) throw new Error('The database could not be written; nothing was changed');
  return db;
};

/**
 * Statements are kept by their text: a question about a list of ids passes it as one value, `JSON.stringify(ids)` to
 * `IN (SELECT value FROM json_each(?))`, which also knows no limit.
 */
const statement = (sql: string): StatementSync => {
  const database = openDatabase();
  let prepared = statements.get(sql);
  if (!prepared) {
    prepared = database.prepare(sql);
    statements.set(sql, prepared);
  }
  return prepared;
};

export type Values = readonly SQLInputValue[];
export type { SQLInputValue };

/** Every row of a question, as plain records. */
export const rows = <Row>(sql: string, ...values: Values): Row[] =>
  ask(() => statement(sql).all(...values)).map((row) => ({ ...row }) as Row);

/** The first row of a question, or undefined. */
export const row = <Row>(sql: string, ...values: Values): Row | undefined => {
  const found = ask(() => statement(sql).get(...values));
  return found && ({ ...found } as Row);
};

/** Runs one writing statement and tells how many rows it changed. */
export const run = (sql: string, ...values: Values): number => Number(ask(() => statement(sql).run(...values)).changes);

/**
 * Values by their columns; one that is undefined is stored as NULL. The names become part of a statement, so they never come
 * from outside.
 */
export type ColumnValues = Readonly<Record<string, SQLInputValue | undefined>>;

const stored = (values: ColumnValues): Values => Object.values(values).map((value) => value ?? null);

/** Reads what it wrote as well: a number from elsewhere that is too large to be read would keep the whole table from every screen. */
const writeReadable = (sql: string, ...values: Values): boolean =>
  transaction(() => !!row(`${sql} RETURNING *`, ...values));

export const insertRow = (table: string, values: ColumnValues) => {
  const columns = Object.keys(values);
  writeReadable(`INSERT INTO "${table}" (${columns}) VALUES (${columns.map(() => '?')})`, ...stored(values));
};

/** Changes columns of the row with this id, and tells whether there is one. */
export const updateRow = (table: string, id: string | number, values: ColumnValues): boolean => {
  const changes = Object.keys(values).map((column) => `${column} = ?`);
  return writeReadable(`UPDATE "${table}" SET ${changes} WHERE id = ?`, ...stored(values), id);
};

/**
 * Runs `work` whole or not at all. A transaction inside another one becomes a savepoint, so a function that needs one can
 * be called from anywhere. The work is synchronous: nothing else of the core runs between its statements.
 */
export const transaction = <Result>(work: () => Result): Result => {
  const database = openDatabase();
  const name = `nested${depth}`;
  const nested = depth > 0;
  ask(() => database.exec(nested ? `SAVEPOINT ${name}` : 'BEGIN IMMEDIATE'));
  depth += 1;
  try {
    const result = work();
    ask(() => openDatabase().exec(nested ? `RELEASE ${name}` : 'COMMIT'));
    return result;
  } catch (error) {
    // A full disk ends the transaction by itself; there is nothing left to roll back then.
    if (database.isTransaction) database.exec(nested ? `ROLLBACK TO ${name}; RELEASE ${name}` : 'ROLLBACK');
    throw error;
  } finally {
    depth -= 1;
  }
};

/** A function that runs whole or not at all, as `transaction` does it. */
export const inTransaction =
  <Given extends unknown[], Result>(work: (...given: Given) => Result) =>
  (...given: Given): Result =>
    transaction(() => work(...given));
