/** Serves the pages for players' phones, which are built as plain files: `digital.html` is found at `/digital`. */
import { createReadStream } from 'node:fs';
import { stat } from 'node:fs/promises';
import type { IncomingMessage, ServerResponse } from 'node:http';
import { extname, join } from 'node:path';
import { pipeline } from 'node:stream';
import { createGzip } from 'node:zlib';

const TYPES: Readonly<Record<string, string>> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.svg': 'image/svg+xml',
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.jpeg': 'image/jpeg',
  '.gif': 'image/gif',
  '.webp': 'image/webp',
  '.woff2': 'font/woff2',
  '.mp3': 'audio/mpeg',
};
const TEXTS = new Set(['.html', '.js', '.css', '.svg']);

/** No name may begin with a dot, so no path leads out of the folder. */
const PLAIN_PATH = /^(?:\/[\w-][\w.-]*)+$/;

const isFile = async (path: string) => (await stat(path).catch(() => null))?.isFile() ?? false;

const fileAt = async (folder: string, path: string) => {
  if (!PLAIN_PATH.test(path)) return null;
  for (const file of [join(folder, path), join(folder, `${path}.html`)]) if (await isFile(file)) return file;
  return null;
};

export const sendFile = (file: string, request: IncomingMessage, response: ServerResponse) => {
  const extension = extname(file).toLowerCase();
  const zipped = TEXTS.has(extension) && /\bgzip\b/.test(String(request.headers['accept-encoding']));
  response.writeHead(200, {
    'Content-Type': TYPES[extension] ?? 'application/octet-stream',
    // A page names its files by their content, and is itself asked for anew each time.
    'Cache-Control': request.url?.includes('?v=') ? 'public, max-age=31536000, immutable' : 'no-cache',
    ...(zipped && { 'Content-Encoding': 'gzip' }),
  });
  const done = () => {};
  if (zipped) pipeline(createReadStream(file), createGzip(), response, done);
  else pipeline(createReadStream(file), response, done);
};

/** Answers with the page or file at `path`. False when there is none, and the request is still to be answered. */
export const sendPhonePage = async (
  folder: string,
  path: string,
  request: IncomingMessage,
  response: ServerResponse,
): Promise<boolean> => {
  const file = await fileAt(folder, path);
  if (file) sendFile(file, request, response);
  return file !== null;
};
