/** Holds the floors of `main/`, as ARCHITECTURE.md lists them, for imports and for SQL. */
import assert from 'node:assert/strict';
import { globSync, readFileSync } from 'node:fs';
import { join, posix } from 'node:path';
import { test } from 'node:test';

const read = (path: string) => readFileSync(join(import.meta.dirname, path), 'utf8');

const floors = new Map(
  [...read('../ARCHITECTURE.md').matchAll(/^\| (\d+) +\| (.*?) \|/gm)].flatMap(([, floor, rooms = '']) =>
    [...rooms.matchAll(/`([\w.-]+)`/g)].map(([, room = '']): [string, number] => [room, Number(floor)]),
  ),
);

/** Of these one row serves many rooms: each has its own columns, and the row is the database's. */
const isShared = (table: string) => table.endsWith('_settings');

const tables = [...read('database/tables.sql').matchAll(/CREATE TABLE IF NOT EXISTS (\w+)/g)].flatMap(
  ([, name = '']) => (isShared(name) ? [] : name),
);

/** The repairs at the start and what carries whole databases write the tables of every room. */
const WRITE_EVERYTHING = ['database', 'transfer'];

interface Source {
  file: string;
  room: string;
  code: string;
}

const sources: Source[] = globSync('*/**/*.ts', { cwd: import.meta.dirname, exclude: ['**/*.test.ts'] }).map((path) => {
  const file = path.replaceAll('\\', '/');
  return { file, room: file.split('/')[0] ?? '', code: read(path).replace(/\/\*[\s\S]*?\*\/|^\s*\/\/.*$/gm, '') };
});

const floorOf = (room: string) => floors.get(room) ?? Number.NaN;

test('every room of main/ stands on a floor of ARCHITECTURE.md', () => {
  const homeless = [...new Set(sources.map(({ room }) => room))].filter((room) => !floors.has(room));
  assert.deepEqual(
    homeless,
    [],
    'Give these rooms a floor in the table "The floors of main/": above every room they call',
  );
});

/** Room and module that a file's import leads to; a module of `main/` itself is its own room. */
const importsOf = ({ file, code }: Source) =>
  [...code.matchAll(/(?:from |import\()'(\.[^']+)'/g)].map(([, path = '']) => {
    const [room = '', ...module] = posix.join(posix.dirname(file), path).split('/');
    return { path, room, module: module.join('/') };
  });

test('a room imports only rooms below it, through their index.ts', () => {
  const faults = sources.flatMap((source) =>
    importsOf(source).flatMap(({ path, room, module }) => {
      const floor = floors.get(room);
      if (floor === undefined || room === source.room) return [];
      // Some modules of the lowest floors are needed before their rooms, or without them.
      const byIndex = !module || module === 'index.ts' || floor <= 2;
      return floor < floorOf(source.room) && byIndex ? [] : [`main/${source.file} imports ${path}`];
    }),
  );
  assert.deepEqual(
    faults,
    [],
    'Call down, announce up: move what needs both rooms into the higher one, hand in what the lower one needs, or announce it in main/events.ts',
  );
});

const NAMED = (words: string) => new RegExp(`(?:${words})\\s+"?(\\w+|\\$\\{)`, 'g');
const WRITES = [
  NAMED('INSERT(?: OR \\w+)? INTO|DELETE FROM|UPDATE(?: OR \\w+)?'),
  /(?:insertRow|updateRow)\(\s*'(\w+)'/g,
];
const READS = [NAMED('FROM|JOIN'), /settingsRow(?:<\w+>)?\(\s*'(\w+)'/g];

/** The tables that a file's statements name; one with a changing table may name every table that the file quotes. */
const tablesIn = (code: string, statements: readonly RegExp[]): string[] => {
  const named = statements.flatMap((pattern) => [...code.matchAll(pattern)].map(([, table = '']) => table));
  const quoted = named.includes('${') ? tables.filter((table) => code.includes(`'${table}'`)) : [];
  return tables.filter((table) => named.includes(table) || quoted.includes(table));
};

test('SQL names tables of its own room or of rooms below, and one room writes a table', () => {
  const writers = new Map(tables.map((table) => [table, new Set<string>()]));
  for (const { room, code } of sources) {
    if (WRITE_EVERYTHING.includes(room)) continue;
    for (const table of tablesIn(code, WRITES)) writers.get(table)?.add(room);
  }
  const shared = [...writers]
    .filter(([, rooms]) => rooms.size > 1)
    .map(([table, rooms]) => `${table}: ${[...rooms].join(', ')}`);
  assert.deepEqual(
    shared,
    [],
    'Several rooms write these tables. Let one of them do it, and the others call it or announce what happened',
  );

  const faults = sources.flatMap(({ file, room, code }) =>
    tablesIn(code, READS).flatMap((table) => {
      const [owner = 'database'] = writers.get(table) ?? [];
      return owner === room || room === 'database' || floorOf(owner) < floorOf(room)
        ? []
        : [`main/${file} reads ${table}, which main/${owner} writes`];
    }),
  );
  assert.deepEqual(
    faults,
    [],
    'Move the question to the room of its highest table, hand in its answer, or announce what happened in main/events.ts',
  );
});
