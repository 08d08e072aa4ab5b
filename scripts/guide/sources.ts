/** The application's sources as the parser reads them. */
import { globSync, readFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { parseSync } from 'vite';

export const root = join(import.meta.dirname, '../..');

/** A node of a source's syntax tree, by the names of the ESTree format. */
export interface Node {
  readonly type: string;
  // biome-ignore lint/suspicious/noExplicitAny: a tree of every kind of node, looked at by its type
  readonly [field: string]: any;
}

const ROOMS = '{src,game-broadcast,broadcast,public,remote-page,lib,main}';

export const sourceFiles = (endings: string): readonly string[] =>
  globSync(`${ROOMS}/**/*.${endings}`, { cwd: root, exclude: (path) => /\.(test|d)\.tsx?$/.test(path) });

export const readSource = (file: string): string => readFileSync(join(root, file), 'utf8');

const programs = new Map<string, Node>();

export const programOf = (file: string): Node => {
  let program = programs.get(file);
  if (!program) {
    program = parseSync(file, readSource(file)).program as unknown as Node;
    programs.set(file, program);
  }
  return program;
};

export const childrenOf = (node: Node): Node[] => {
  const children: Node[] = [];
  for (const value of Object.values(node)) {
    if (value === null || typeof value !== 'object') continue;
    if (Array.isArray(value)) {
      for (const part of value) if (part?.type) children.push(part);
    } else if (value.type) {
      children.push(value);
    }
  }
  return children;
};

/** Visits the node and all below it. */
export const walk = (node: Node, visit: (node: Node) => void): void => {
  visit(node);
  for (const child of childrenOf(node)) walk(child, visit);
};

const isTyping = ({ importKind, exportKind, specifiers }: Node): boolean =>
  importKind === 'type' ||
  exportKind === 'type' ||
  (specifiers?.length > 0 && specifiers.every((specifier: Node) => specifier.importKind === 'type'));

/** The application's sources that a node loads, whether at once or on a visit; not those it takes only types from. */
export const importsIn = (node: Node, file: string): readonly string[] => {
  const found: string[] = [];
  walk(node, (child) => {
    const name = child.source?.value;
    if (typeof name === 'string' && name.startsWith('.') && !isTyping(child)) found.push(join(dirname(file), name));
  });
  return found;
};
