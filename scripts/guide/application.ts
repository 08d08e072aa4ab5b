/** What the application says, and on which screen. */
import { textsIn, textsOfPage } from './readings.ts';
import { importsIn, type Node, programOf, readSource, sourceFiles, walk } from './sources.ts';
import { type Wording, wordingOf } from './wording.ts';

const ROUTES = 'src/routes.tsx';
const NAVIGATION = 'src/components/shell/navigation.ts';

interface Source {
  readonly texts: readonly string[];
  readonly imports: readonly string[];
}

const readSources = (): ReadonlyMap<string, Source> =>
  new Map<string, Source>([
    ...sourceFiles('{ts,tsx,js}').map((file): [string, Source] => {
      const program = programOf(file);
      return [file, { texts: textsIn(program), imports: importsIn(program, file) }];
    }),
    ...sourceFiles('html').map((file): [string, Source] => [
      file,
      { texts: textsOfPage(readSource(file)), imports: [] },
    ]),
  ]);

/** The value of an object's field, in a source. */
const fieldOf = (object: Node, name: string): Node | undefined =>
  object.properties.find(({ key }: Node) => (key?.name ?? key?.value) === name)?.value;

/** The sources of each screen by its name in the sidebar. */
const findScreens = (): ReadonlyMap<string, readonly string[]> => {
  const routes = programOf(ROUTES);
  const byName = new Map<string, string>();
  const byPath = new Map<string, readonly string[]>();
  walk(routes, (node) => {
    if (node.type !== 'ImportDeclaration') return;
    for (const { local } of node.specifiers) byName.set(local.name, importsIn(node, ROUTES)[0] ?? '');
  });
  walk(routes, ({ type, key, value }) => {
    if (type !== 'Property' || typeof key.value !== 'string') return;
    byPath.set(key.value, value.type === 'Identifier' ? [byName.get(value.name) ?? ''] : importsIn(value, ROUTES));
  });
  const screens = new Map<string, readonly string[]>();
  walk(programOf(NAVIGATION), (node) => {
    if (node.type !== 'ObjectExpression') return;
    const [path, label] = [fieldOf(node, 'path')?.value, fieldOf(node, 'label')?.value];
    if (path && label) screens.set(label, byPath.get(path) ?? []);
  });
  return screens;
};

export interface WrongStep {
  readonly step: string;
  /** The step that names where it should be. */
  readonly on: string;
  readonly nearest: readonly string[];
}

export interface Application extends Wording {
  /** The first step of a path that is not where the step before it leads. */
  readonly wrongStep: (steps: readonly string[]) => WrongStep | undefined;
}

export const readApplication = (): Application => {
  const sources = readSources();
  const screens = findScreens();

  /** The sources and all that they load. */
  const withImports = (files: readonly string[]): ReadonlySet<string> => {
    const found = new Set(files);
    for (const file of found) for (const loaded of sources.get(file)?.imports ?? []) found.add(loaded);
    return found;
  };
  const textsOf = (files: Iterable<string>) => Array.from(files).flatMap((file) => sources.get(file)?.texts ?? []);

  /** Where a step stands within a part of the application. A text kept in `lib/` is shown by whoever loads it. */
  const placesOf = (step: string, within: ReadonlySet<string>): readonly string[] => {
    const places = Array.from(within).filter((file) => wordingOf(sources.get(file)?.texts ?? []).isLabel(step));
    const shared = places.filter((file) => file.startsWith('lib/'));
    const users = Array.from(within).filter((file) =>
      sources.get(file)?.imports.some((loaded) => shared.includes(loaded)),
    );
    return [...places, ...users];
  };

  return {
    ...wordingOf(textsOf(sources.keys())),
    wrongStep: ([first = '', ...steps]) => {
      let on = first;
      let within = withImports(screens.get(first) ?? placesOf(first, new Set(sources.keys())));
      for (const step of steps) {
        const wording = wordingOf(textsOf(within));
        if (!wording.isLabel(step)) return { step, on, nearest: wording.nearest(step) };
        within = withImports(placesOf(step, within));
        on = step;
      }
      return undefined;
    },
  };
};
