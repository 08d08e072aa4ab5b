import { readFileSync } from 'node:fs';
import { SourceMap } from 'node:module';
import { dirname, relative, resolve } from 'node:path';
import { fileURLToPath } from 'node:url';
import type Protocol from 'devtools-protocol';
import { applicationFolder } from '../paths.ts';

const maps = new Map<string, SourceMap | undefined>();

/** Where the pages' build came from; none for a script that runs as it was written. */
const mapOf = (script: string): SourceMap | undefined => {
  if (!maps.has(script)) {
    try {
      maps.set(script, new SourceMap(JSON.parse(readFileSync(`${script}.map`, 'utf8'))));
    } catch {
      maps.set(script, undefined);
    }
  }
  return maps.get(script);
};

const sourceOf = (address: string, line: number, column: number): string => {
  const script = fileURLToPath(address);
  const origin = mapOf(script)?.findOrigin(line, column);
  const found = origin && 'fileName' in origin ? origin : undefined;
  const file = found ? resolve(dirname(script), found.fileName) : script;
  return `${relative(applicationFolder, file)}:${found?.lineNumber ?? line}`;
};

/** An exception as a page threw it, each place in it by file and line of the source. */
const pageErrorText = ({ exception, text, url, lineNumber, columnNumber }: Protocol.Runtime.ExceptionDetails) => {
  const thrown = exception?.description ?? String(exception?.value ?? text);
  const told =
    /file:\S+:\d+:\d+/.test(thrown) || !url ? thrown : `${thrown}\n    at ${url}:${lineNumber + 1}:${columnNumber + 1}`;
  return told.replace(/(file:[^\s()]+):(\d+):(\d+)/g, (_place, address, line, column) =>
    sourceOf(address, Number(line), Number(column)),
  );
};

/** Writes what fails in a page to the log. A fault that comes back with every frame is told once. */
export const pageErrorLog = () => {
  let last = '';
  return (details: Protocol.Runtime.ExceptionDetails) => {
    const text = pageErrorText(details);
    if (text !== last) console.error('Error in a page:', text);
    last = text;
  };
};
