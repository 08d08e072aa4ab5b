/** Figures of the application that no other module can import: constants inside a source, and starting values. */
import { DatabaseSync } from 'node:sqlite';
import { addColumnIfMissing, additions } from '../../main/database/columns.ts';
import { type Node, programOf, readSource, sourceFiles, walk } from './sources.ts';

export type Figure = string | number;

/** The application's version. */
export const VERSION: string = JSON.parse(readSource('package.json')).version;

/** What a constant is written as; undefined for what only a run can tell. */
const evaluate = (node: Node, file: string): unknown => {
  switch (node.type) {
    case 'Literal':
      return node.value;
    case 'TSAsExpression':
    case 'TSSatisfiesExpression':
      return evaluate(node.expression, file);
    case 'ArrayExpression':
      return node.elements.map((element: Node) => evaluate(element, file));
    case 'ObjectExpression':
      return Object.fromEntries(
        node.properties
          .filter(({ type }: Node) => type === 'Property')
          .map(({ key, value }: Node) => [key.name ?? key.value, evaluate(value, file)]),
      );
    case 'Identifier':
      return declared(node.name, file);
    case 'BinaryExpression': {
      const [left, right] = [Number(evaluate(node.left, file)), Number(evaluate(node.right, file))];
      return { '*': left * right, '/': left / right, '+': left + right, '-': left - right }[node.operator as string];
    }
    default:
      return undefined;
  }
};

const declared = (name: string, file: string): unknown => {
  let found: unknown;
  walk(programOf(file), ({ type, id, init }) => {
    if (type === 'VariableDeclarator' && id.name === name && init) found ??= evaluate(init, file);
  });
  return found;
};

const isFigure = (value: unknown): value is Figure => typeof value === 'number' || typeof value === 'string';

/** A constant of a source, or what it holds: `constant('src/components/play/x.ts', 'SIZES.length')`. */
export const constant = (file: string, path: string): Figure => {
  const [name = '', ...fields] = path.split('.');
  const value = fields.reduce((holder, field) => (holder as Record<string, unknown>)?.[field], declared(name, file));
  if (!isFigure(value)) throw new Error(`${file} has no figure ${path}`);
  return value;
};

let names: Map<number, string[]> | undefined;

/** How many of the words in a constant's name and place stand in a text. */
const likeness = (name: string, text: string): number =>
  name.split(/[^a-z]+/i).filter((word) => word.length > 3 && text.toLowerCase().includes(word.toLowerCase())).length;

/** Where the sources give a number a name; first what sounds most like the text that has the number. */
export const constantsWorth = (value: number, text: string): readonly string[] => {
  if (!names) {
    const found = new Map<number, string[]>();
    for (const file of sourceFiles('{ts,tsx}')) {
      walk(programOf(file), ({ type, id, init }) => {
        if (type !== 'VariableDeclarator' || !/^[A-Z_]+$/.test(id.name) || !init) return;
        const worth = evaluate(init, file);
        if (typeof worth !== 'number' || Number.isNaN(worth)) return;
        found.set(worth, [...(found.get(worth) ?? []), `${id.name} in ${file}`]);
      });
    }
    names = found;
  }
  return (names.get(value) ?? []).toSorted((a, b) => likeness(b, text) - likeness(a, text));
};

let newDatabase: DatabaseSync | undefined;

const openNewDatabase = (): DatabaseSync => {
  const database = new DatabaseSync(':memory:');
  database.exec(readSource('main/database/tables.sql'));
  for (const [table, column, definition] of additions) {
    addColumnIfMissing(database, table, column, definition, 'quiet');
  }
  return database;
};

/** What a setting is on a new computer: `startingValue('game_settings', 'clip_seconds')`. */
export const startingValue = (table: string, column: string): Figure => {
  newDatabase ??= openNewDatabase();
  newDatabase.exec(`INSERT INTO ${table} DEFAULT VALUES`);
  const value = newDatabase.prepare(`SELECT ${column} AS value FROM ${table}`).get()?.value;
  if (!isFigure(value)) throw new Error(`${table} has no starting value for ${column}`);
  return value;
};
