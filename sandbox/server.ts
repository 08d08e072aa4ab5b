/** Stands in for the account server, the hosted Pass site and the game relay, for tests and for trying the application without them. */
import type { IncomingMessage } from 'node:http';
import { text as readText } from 'node:stream/consumers';
import { parseJson } from '../lib/http/body.ts';
import { Refusal, refusalAnswer } from '../lib/http/refusal.ts';
import type { Responder } from '../lib/http/responder.ts';
import { findIn } from '../lib/http/routes.ts';
import { createWebServer, listen } from '../lib/http/server.ts';
import { openAccounts } from './accounts.ts';
import { demoNightRoutes } from './demo-night/index.ts';
import { gameRoutes } from './games.ts';
import { helpRoutes } from './help/index.ts';
import { packRoutes } from './packs/index.ts';
import { openPassSite } from './pass-site/index.ts';
import { openPasses } from './pass-site/passes.ts';
import { playerSyncRoutes } from './player-sync.ts';
import { openOrganisations, profileRoutes } from './profiles.ts';
import type { Relay, RelayOptions } from './relay/index.ts';
import { signInRoutes } from './sign-in.ts';
import { themeLibrary } from './theme-library.ts';

const BASE = '/api/v1';

/**
 * What a path does instead of its work: a refusal, a proxy's error page, no answer at all, a dropped connection, the sign-in
 * page of a venue's Wi-Fi, an answer without an end, or one that breaks off.
 */
export type Fault =
  { status: number; message?: string } | 'html-502' | 'silence' | 'drop' | 'redirect' | 'endless' | 'cut';

export interface Switches {
  /** By path, such as `/auth/login`. */
  faults: Record<string, Fault | undefined>;
  /** The life of new access tokens, in seconds. */
  tokenLife: number;
}

/** A request as it came in, for tests that count or read them. */
export interface Sent {
  method: string;
  path: string;
  authorization: string | undefined;
  body: string;
}

export interface SandboxOptions {
  /** Where accounts outlive the run; without it they do not. */
  folder?: string;
  port?: number;
  log?: (line: string) => void;
  relay?: RelayOptions;
  /** A folder with the songs of Demo Night, in place of those that the sandbox makes. */
  demoSongs?: string;
  /** How long those last that it makes. */
  demoSongSeconds?: number;
  /** Nothing is answered before it has settled. */
  onRequest?: (sent: Sent) => unknown;
}

async function* cutOff() {
  yield new TextEncoder().encode('{"beginning":');
  throw new Error('Cut off');
}

const answerFault = (fault: Fault, request: IncomingMessage): Response | Promise<never> => {
  if (fault === 'drop') request.socket.destroy();
  if (fault === 'drop' || fault === 'silence') return new Promise(() => {});
  if (fault === 'redirect') return new Response(null, { status: 302, headers: { Location: '/sign-in' } });
  if (fault === 'endless') {
    const more = new TextEncoder().encode(' '.repeat(64 * 1024));
    // It ends when the other side has had enough.
    return new Response(new ReadableStream({ pull: (stream) => stream.enqueue(more) }));
  }
  if (fault === 'cut') return new Response(ReadableStream.from(cutOff()));
  if (fault === 'html-502') {
    const headers = { 'Content-Type': 'text/html' };
    return new Response('<html><h1>502 Bad Gateway</h1></html>', { status: 502, headers });
  }
  return Response.json({ message: fault.message }, { status: fault.status });
};

export const startSandbox = async ({
  folder,
  port = 0,
  log = () => {},
  onRequest,
  relay,
  demoSongs,
  demoSongSeconds = 45,
}: SandboxOptions = {}) => {
  const switches: Switches = { faults: {}, tokenLife: 3600 };
  const accounts = openAccounts(folder, () => switches.tokenLife);
  let gameRelay: Promise<Relay> | undefined;
  /** Loaded and started for the first host or test that asks for it. */
  const openRelay = () => {
    gameRelay ??= import('./relay/index.ts').then(({ startRelay }) => startRelay(relay));
    return gameRelay;
  };
  const passes = openPasses(folder);
  const passSite = openPassSite({ passes, relay: openRelay, log });
  const organisations = openOrganisations(folder);
  const find = findIn({
    ...signInRoutes(accounts, log),
    ...profileRoutes(accounts, organisations, folder),
    ...playerSyncRoutes(organisations, passes, folder),
    ...gameRoutes(openRelay),
    ...passSite.api,
    ...demoNightRoutes(demoSongs, demoSongSeconds),
    ...packRoutes(folder),
    ...helpRoutes,
  });

  const answer = async (request: IncomingMessage, address: URL, body: string) => {
    const found = find(request, address);
    if (!found) throw new Refusal(404, 'The sandbox has no such route.');
    const signedIn = () => {
      const token = /^Bearer (.+)$/.exec(request.headers.authorization ?? '')?.[1];
      const caller = token && accounts.read(token);
      if (!caller) throw new Refusal(401, 'Sign in first.');
      return caller;
    };
    const value = await found.route({ ...found.call, body: parseJson(body), signedIn });
    return value instanceof Response ? value : Response.json(value);
  };

  const accountServer: Responder = async (request, address) => {
    const body = await readText(request);
    const path = address.pathname.replace(BASE, '');
    await onRequest?.({ method: request.method ?? '', path, authorization: request.headers.authorization, body });
    const fault = switches.faults[path];
    if (fault) return answerFault(fault, request);
    address.pathname = path;
    if (path.startsWith('/themes/')) return themeLibrary(request, address);
    try {
      return await answer(request, address, body);
    } catch (error) {
      if (error instanceof Refusal) return refusalAnswer(error);
      log(`${request.method} ${path} failed: ${error}`);
      return refusalAnswer(new Refusal(500, 'The sandbox failed.'));
    }
  };
  const server = createWebServer(passSite.pages, accountServer);
  const listeningOn = await listen(server, port, '127.0.0.1');

  return {
    url: `http://127.0.0.1:${listeningOn}${BASE}`,
    switches,
    accounts,
    relay: openRelay,
    async close() {
      server.close();
      server.closeAllConnections();
      await (await gameRelay)?.close();
    },
  };
};

export type Sandbox = Awaited<ReturnType<typeof startSandbox>>;
