/** Files of a folder, as plain files at the path that is asked for: `claim/round.html` is found at `/claim/round`. */
import { readFile, stat } from 'node:fs/promises';
import type { IncomingMessage } from 'node:http';
import { extname, join } from 'node:path';
import type { Responder } from './responder.ts';

const TYPES: Readonly<Record<string, string>> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.json': 'application/json',
  '.svg': 'image/svg+xml',
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.jpeg': 'image/jpeg',
  '.gif': 'image/gif',
  '.webp': 'image/webp',
  '.woff2': 'font/woff2',
  '.mp3': 'audio/mpeg',
};

/** No name may begin with a dot, so no path leads out of the folder. */
const PLAIN_PATH = /^(?:\/[\w-][\w.-]*)+$/;

/** What the build packs texts with, the smallest first: `page.html.br` lies beside `page.html`. */
export const PACKINGS = { br: '.br', gzip: '.gz' } as const;

const fileFacts = async (path: string) => {
  const facts = await stat(path).catch(() => null);
  return facts?.isFile() ? facts : null;
};

/** A packed copy of the file that the asking browser can read. */
const packedCopy = async (file: string, request: IncomingMessage) => {
  const accepted = String(request.headers['accept-encoding'] ?? '').split(/\s*,\s*/);
  for (const [encoding, ending] of Object.entries(PACKINGS)) {
    if (accepted.includes(encoding) && (await fileFacts(file + ending))) return { encoding, path: file + ending };
  }
  return null;
};

/** iPhones play a sound only from a server that gives them the part they ask for. */
const partOf = (content: Buffer, range: string | undefined) => {
  const [, from, to] = /^bytes=(\d+)-(\d*)$/.exec(range ?? '') ?? [];
  if (!from || Number(from) >= content.length) return null;
  const last = Math.min(to ? Number(to) : Number.POSITIVE_INFINITY, content.length - 1);
  return { content: content.subarray(Number(from), last + 1), name: `bytes ${from}-${last}/${content.length}` };
};

/** The file as an answer; undefined when there is none. */
export const sendFile = async (file: string, request: IncomingMessage): Promise<Response | undefined> => {
  const facts = await fileFacts(file);
  if (!facts) return undefined;
  const version = `W/"${facts.size}-${facts.mtimeMs}"`;
  const headers = new Headers({
    'Content-Type': TYPES[extname(file).toLowerCase()] ?? 'application/octet-stream',
    // A page names its files by their content, and is itself asked for anew each time.
    'Cache-Control': request.url?.includes('?v=') ? 'public, max-age=31536000, immutable' : 'no-cache',
    ETag: version,
    Vary: 'Accept-Encoding',
  });
  if (request.headers['if-none-match'] === version) return new Response(null, { status: 304, headers });
  const packed = await packedCopy(file, request);
  if (packed) headers.set('Content-Encoding', packed.encoding);
  const content = await readFile(packed?.path ?? file);
  const part = packed ? null : partOf(content, request.headers.range);
  if (part) headers.set('Content-Range', part.name);
  const body = part?.content ?? content;
  headers.set('Content-Length', String(body.length));
  return new Response(body, { status: part ? 206 : 200, headers });
};

export const filesIn =
  (folder: string): Responder =>
  async (request, { pathname }) => {
    if (!PLAIN_PATH.test(pathname)) return undefined;
    const path = join(folder, pathname);
    return (await sendFile(path, request)) ?? (await sendFile(`${path}.html`, request));
  };
