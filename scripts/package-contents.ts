/** The application as it lies on a host's computer: what runs, and nothing that only makes or tests it. */
import { cpSync, existsSync, readFileSync, writeFileSync } from 'node:fs';
import { join, relative, sep } from 'node:path';
import { MAKER_NAME, SUPPORT_EMAIL_ADDRESS } from '../lib/common/maker.ts';

const root = join(import.meta.dirname, '..');
const readRecord = (name: string) => JSON.parse(readFileSync(join(root, name), 'utf8'));

const OWN_FILES = ['main', 'lib', 'assets', 'dist'];

const ONLY_FOR_BUILDING = /\.test\.ts$|\.d\.[cm]?ts$|\.map$|\.tsbuildinfo$|^tsconfig\.json$/;

/** Every installed package that the core needs, by its place. */
const packages = (): string[] => {
  const entries: [place: string, entry: { dev?: boolean }][] = Object.entries(readRecord('package-lock.json').packages);
  return entries.flatMap(([place, { dev }]) => (place && !dev && existsSync(join(root, place)) ? place : []));
};

/** Without the packages inside, which have an entry of their own. */
const copy = (place: string, folder: string) => {
  const source = join(root, place);
  const isNeeded = (path: string) => {
    const parts = relative(source, path).split(sep);
    return !parts.includes('node_modules') && !ONLY_FOR_BUILDING.test(parts.at(-1) ?? '');
  };
  cpSync(source, join(folder, place), { recursive: true, filter: isNeeded });
};

export const putApplication = (folder: string, { version, releaseDate }: { version: string; releaseDate: string }) => {
  for (const place of [...OWN_FILES, ...packages()]) copy(place, folder);
  const { name, productName, description, type, main } = readRecord('package.json');
  const author = { name: MAKER_NAME, email: SUPPORT_EMAIL_ADDRESS };
  const record = { name, productName, version, releaseDate, description, author, type, main };
  writeFileSync(join(folder, 'package.json'), `${JSON.stringify(record, null, 2)}\n`);
};
