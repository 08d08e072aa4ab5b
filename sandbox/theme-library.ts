import { readFile } from 'node:fs/promises';
import type { ServerResponse } from 'node:http';
import { basename, join } from 'node:path';

const TYPES: Readonly<Record<string, string>> = { json: 'application/json', jpg: 'image/jpeg' };

/** The online theme library: its list, and the theme files and previews that the list names. */
export const serveThemeLibrary = async (path: string, response: ServerResponse) => {
  const name = basename(path);
  try {
    const file = await readFile(join(import.meta.dirname, 'themes', name));
    const type = TYPES[name.split('.').at(-1) ?? ''] ?? 'application/octet-stream';
    response.writeHead(200, { 'Content-Type': type }).end(file);
  } catch {
    response.writeHead(404).end();
  }
};
