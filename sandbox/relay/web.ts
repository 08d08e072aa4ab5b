/** What the relay serves to phones over HTTP: their pages, the pictures of a game, and its host's answers. */
import { readFileSync } from 'node:fs';
import type { IncomingMessage } from 'node:http';
import { join } from 'node:path';
import { json } from 'node:stream/consumers';
import type { Responder } from '../../lib/http/responder.ts';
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
/** The game that the phone's last link led to. Links from one page to the next name none. */
const GAME_COOKIE = 'game';
const transport = readFileSync(join(import.meta.dirname, 'transport.js'), 'utf8');

/** Pages that are there only while the game's host has Player Passes on. */
const PASS_PAGES = new Set(['/join', '/claim', '/claim/round', '/pass']);

interface Web {
  games: ReadonlyMap<string, Game>;
  switches: Switches;
  /** How long a host may take for its answer. */
  patience: number;
}

const gameCalled = ({ games }: Web, code: unknown) => games.get(String(code).toUpperCase());

const keptGame = (web: Web, { headers }: IncomingMessage) =>
  gameCalled(web, new RegExp(`(?:^|; )${GAME_COOKIE}=(\\w+)`).exec(headers.cookie ?? '')?.[1]);

const refusal = (status: number, error: string, message: string) => Response.json({ error, message }, { status });

const notFound = () => refusal(404, 'not found', 'Not found.');

const sendPicture = (game: Game | undefined, slot: PictureSlot, address: URL, request: IncomingMessage) => {
  const picture = game?.pictures.get(slot);
  const version = address.searchParams.get('v');
  // Only the logo can be asked for as whatever it is just now.
  if (!picture || (version ? version !== picture.version : slot !== 'logo')) return notFound();
  const headers = {
    ETag: `"${picture.version}"`,
    'Cache-Control': version ? 'public, max-age=31536000, immutable' : 'no-cache',
  };
  if (request.headers['if-none-match'] === headers.ETag) return new Response(null, { status: 304, headers });
  return new Response(new Uint8Array(picture.data), { headers: { ...headers, 'Content-Type': picture.contentType } });
};

const askHost = async (
  game: Game | undefined,
  address: URL,
  request: IncomingMessage,
  { switches, patience }: Web,
): Promise<Response> => {
  if (!game || game.ended) return notFound();
  const unavailable = () => refusal(502, 'unavailable', 'The host could not answer that. Please try again.');
  if (!game.host || switches.hosts === 'silent') return unavailable();
  const names = [...new Set(address.searchParams.keys())];
  const query = Object.fromEntries(names.map((name) => [name, address.searchParams.getAll(name)]));
  const body = request.method === 'POST' ? await json(request).catch(() => undefined) : undefined;
  try {
    const question = { method: request.method, path: address.pathname, query, body };
    const answer = await game.host.timeout(patience).emitWithAck('http', question);
    return new Response(answer.body, { status: answer.status, headers: { 'Content-Type': 'application/json' } });
  } catch {
    return unavailable();
  }
};

/** A page that came with a link to its game learns at once whose game that is. One where the code is typed learns it later. */
const sendTransport = (web: Web, request: IncomingMessage) => {
  const page = URL.parse(request.headers.referer ?? '');
  const owner = (gameCalled(web, page?.searchParams.get('code')) ?? keptGame(web, request))?.holder.account;
  const script = owner ? `${transport}window.__taveloCheckOwner(${JSON.stringify(owner)});\n` : transport;
  return new Response(script, {
    headers: { 'Content-Type': 'text/javascript; charset=utf-8', 'Cache-Control': 'no-store' },
  });
};

/** Everything but the pages themselves. */
const answerPhones = (web: Web, request: IncomingMessage, address: URL) => {
  const { pathname: path } = address;
  const named = gameCalled(web, address.searchParams.get('code'));
  const slot = PICTURES[path];
  if (slot) return sendPicture(named, slot, address, request);
  const kept = keptGame(web, request);
  if (path.startsWith('/api/')) {
    return askHost(gameCalled(web, request.headers[GAME_HEADER]) ?? kept, address, request, web);
  }
  if (path === '/transport.js') return sendTransport(web, request);
  const passesOff = PASS_PAGES.has(path) && !(named ?? kept)?.meta.passesEnabled;
  if (path !== '/' && !passesOff) return undefined;
  return new Response(null, { status: 302, headers: { Location: `/digital${address.search}` } });
};

/** What phones get from the relay: `pages` for what is the same for every game. */
export const phoneSite =
  (web: Web, pages: Responder): Responder =>
  async (request, address) => {
    const answer = (await answerPhones(web, request, address)) ?? (await pages(request, address));
    const named = gameCalled(web, address.searchParams.get('code')) ?? gameCalled(web, request.headers[GAME_HEADER]);
    if (named) answer?.headers.set('Set-Cookie', `${GAME_COOKIE}=${named.code}; Path=/; HttpOnly; SameSite=Lax`);
    return answer;
  };
