/** What the relay serves to phones over HTTP: their pages, the pictures of a game, and its host's answers. */
import { readFileSync } from 'node:fs';
import type { IncomingMessage, ServerResponse } from 'node:http';
import { join } from 'node:path';
import { json } from 'node:stream/consumers';
import { sendPhonePage } from '../../lib/relay/phone-pages.ts';
import type { PictureSlot } from '../../lib/vendor/relay-host/pictures.ts';
import type { Game } from './game.ts';
import type { Switches } from './switches.ts';

const PICTURES: Readonly<Record<string, PictureSlot>> = {
  '/logo': 'logo',
  '/background': 'background',
  '/card-background': 'cardBackground',
};
/**
 * Names the game in a page's web requests; `transport.js` puts it there. Their query cannot: on some of them `code` is the
 * player's Pass.
 */
const GAME_HEADER = 'x-game-code';
const transport = readFileSync(join(import.meta.dirname, 'transport.js'));

/** Pages that are there only while the game's host has Player Passes on. */
const PASS_PAGES = new Set(['/join', '/claim', '/claim/round', '/pass']);

interface Web {
  games: ReadonlyMap<string, Game>;
  /** Where the phone pages lie. */
  pages: string;
  switches: Switches;
  /** How long a host may take for its answer. */
  patience: number;
}

const gameCalled = ({ games }: Web, code: unknown) => games.get(String(code).toUpperCase());

const refuse = (response: ServerResponse, status: number, error: string, message: string) =>
  response.writeHead(status, { 'Content-Type': 'application/json' }).end(JSON.stringify({ error, message }));

const notFound = (response: ServerResponse) => refuse(response, 404, 'not found', 'Not found.');

const sendPicture = (game: Game | undefined, slot: PictureSlot, address: URL, call: Call) => {
  const { request, response } = call;
  const picture = game?.pictures.get(slot);
  const version = address.searchParams.get('v');
  // Only the logo can be asked for as whatever it is just now.
  if (!picture || (version ? version !== picture.version : slot !== 'logo')) return notFound(response);
  const headers = {
    ETag: `"${picture.version}"`,
    'Cache-Control': version ? 'public, max-age=31536000, immutable' : 'no-cache',
  };
  if (request.headers['if-none-match'] === headers.ETag) return response.writeHead(304, headers).end();
  response.writeHead(200, { ...headers, 'Content-Type': picture.contentType }).end(picture.data);
};

const askHost = async (
  game: Game | undefined,
  address: URL,
  { request, response }: Call,
  { switches, patience }: Web,
) => {
  if (!game || game.ended) return notFound(response);
  const unavailable = () => refuse(response, 502, 'unavailable', 'The host could not answer that. Please try again.');
  if (!game.host || switches.hosts === 'silent') return unavailable();
  const names = [...new Set(address.searchParams.keys())];
  const query = Object.fromEntries(names.map((name) => [name, address.searchParams.getAll(name)]));
  const body = request.method === 'POST' ? await json(request).catch(() => undefined) : undefined;
  try {
    const question = { method: request.method, path: address.pathname, query, body };
    const answer = await game.host.timeout(patience).emitWithAck('http', question);
    response.writeHead(answer.status, { 'Content-Type': 'application/json' }).end(answer.body);
  } catch {
    unavailable();
  }
};

interface Call {
  request: IncomingMessage;
  response: ServerResponse;
}

/** A page that came with a link to its game learns at once whose game that is. One where the code is typed learns it later. */
const sendTransport = (web: Web, { request, response }: Call) => {
  const page = URL.parse(request.headers.referer ?? '');
  const owner = gameCalled(web, page?.searchParams.get('code'))?.holder.account;
  response
    .writeHead(200, { 'Content-Type': 'text/javascript; charset=utf-8', 'Cache-Control': 'no-store' })
    .end(owner ? `${transport}window.__taveloCheckOwner(${JSON.stringify(owner)});\n` : transport);
};

export const answerPhone = async (call: Call, web: Web) => {
  const { request, response } = call;
  const address = new URL(request.url ?? '/', 'http://relay');
  const path = address.pathname;
  const named = gameCalled(web, address.searchParams.get('code'));
  const slot = PICTURES[path];
  if (slot) return sendPicture(named, slot, address, call);
  if (path.startsWith('/api/')) return askHost(gameCalled(web, request.headers[GAME_HEADER]), address, call, web);
  if (path === '/transport.js') return sendTransport(web, call);
  const passesOff = PASS_PAGES.has(path) && !named?.meta.passesEnabled;
  if (path === '/' || passesOff) return response.writeHead(302, { Location: `/digital${address.search}` }).end();
  if (!(await sendPhonePage(web.pages, path, request, response))) notFound(response);
};
