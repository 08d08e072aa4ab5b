/** Where a run's configuration comes from: the environment first, then env files, then defaults. */
import { existsSync, readFileSync } from 'node:fs';
import { join, resolve } from 'node:path';
import { errorMessage } from '../common/error-message.ts';

export type Values = Record<string, string | undefined>;

/** The file of a package that holds the addresses it was made with, beside `main/`. */
export const BUILD_CONFIG = 'build-config.env';

const withoutQuotes = (value: string) => (/^(["']).*\1$|^["']$/.test(value) ? value.slice(1, -1) : value);

/** Reads `KEY=value` lines. A "#" only starts a comment at the start of a line. */
export const parseEnvFile = (contents: string): Values => {
  const pairs = contents
    .split('\n')
    .map((line) => line.trim())
    .filter((line) => line.includes('=') && !line.startsWith('#'))
    .map((line) => {
      const equals = line.indexOf('=');
      return [line.slice(0, equals).trim(), withoutQuotes(line.slice(equals + 1).trim())];
    });
  return Object.fromEntries(pairs);
};

/** Every place where an env file may lie, the one that counts most last. */
export const envFilePaths = (named: string | undefined, folders: readonly string[]): string[] => [
  ...(named ? [resolve(named)] : []),
  ...[...new Set(folders.map((folder) => resolve(folder)))].flatMap((folder) => [
    join(folder, '.env'),
    join(folder, '.env.production'),
  ]),
];

const readEnvFile = (path: string): Values => {
  if (!existsSync(path)) return {};
  try {
    return parseEnvFile(readFileSync(path, 'utf8'));
  } catch (error) {
    console.warn(`Skipped ${path}:`, errorMessage(error));
    return {};
  }
};

export const loadEnvConfig = (paths: readonly string[]): Values => Object.assign({}, ...paths.map(readEnvFile));

/** Each key from the first source that gives it a value; empty text is none. */
export const resolveKeys = <Key extends string>(
  builtIn: Readonly<Record<Key, string>>,
  sources: readonly Values[],
): Readonly<Record<Key, string>> => {
  const resolved: Record<Key, string> = { ...builtIn };
  for (const key of Object.keys(builtIn) as Key[]) {
    resolved[key] = sources.find((source) => source[key])?.[key] ?? builtIn[key];
  }
  return Object.freeze(resolved);
};
