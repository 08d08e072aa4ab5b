/** Stands in for the account server and the game relay, for tests and for trying the application without them. */
import { once } from 'node:events';
import { createServer, type IncomingMessage, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { text as readText } from 'node:stream/consumers';
import { pipeline } from 'node:stream/promises';
import { openAccounts } from './accounts.ts';
import { gameRoutes } from './games.ts';
import { profileRoutes } from './profiles.ts';
import type { Relay, RelayOptions } from './relay/index.ts';

import { Refusal, type Route, type Routes } from './routes.ts';
import { signInRoutes } from './sign-in.ts';
import { serveThemeLibrary } from './theme-library.ts';

const BASE = '/api/v1';

/**
 * What a path does instead of its work: a refusal, a proxy's error page, no answer at all, a dropped connection, the sign-in
 * page of a venue's Wi-Fi, or an answer without an end.
 */
export type Fault = { status: number; message?: string } | 'html-502' | 'silence' | 'drop' | 'redirect' | 'endless';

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
  /** Nothing is answered before it has settled. */
  onRequest?: (sent: Sent) => unknown;
}

const answerJson = (response: ServerResponse, status: number, value: unknown) =>
  response.writeHead(status, { 'Content-Type': 'application/json' }).end(JSON.stringify(value));

const answerFault = (fault: Fault, request: IncomingMessage, response: ServerResponse) => {
  if (fault === 'silence') return;
  if (fault === 'drop') request.socket.destroy();
  else if (fault === 'redirect') response.writeHead(302, { Location: '/sign-in' }).end();
  else if (fault === 'endless') {
    const endless = function* () {
      while (true) yield ' '.repeat(64 * 1024);
    };
    // It ends when the other side has had enough.
    pipeline(endless, response).catch(() => {});
  } else if (fault === 'html-502') {
    response.writeHead(502, { 'Content-Type': 'text/html' }).end('<html><h1>502 Bad Gateway</h1></html>');
  } else answerJson(response, fault.status, { message: fault.message });
};

const parseBody = (body: string): Record<string, unknown> => {
  try {
    return body ? JSON.parse(body) : {};
  } catch {
    throw new Refusal(400, 'The request is not JSON.');
  }
};

/** Finds the route of a request. A part of a route's path such as `:id` takes any text. */
const routeTable = (routes: Routes) => {
  const table = Object.entries<Route>(routes).map(([name, route]) => {
    const [method, path] = name.split(' ');
    return { method, pattern: new URLPattern({ pathname: `${BASE}${path}` }), route };
  });
  return (method: string | undefined, address: URL) => {
    for (const entry of table) {
      const match = entry.method === method && entry.pattern.exec(address);
      if (match) return { route: entry.route, params: match.pathname.groups };
    }
    throw new Refusal(404, 'The sandbox has no such route.');
  };
};

export const startSandbox = async ({ folder, port = 0, log = () => {}, onRequest, relay }: SandboxOptions = {}) => {
  const switches: Switches = { faults: {}, tokenLife: 3600 };
  const accounts = openAccounts(folder, () => switches.tokenLife);
  let gameRelay: Promise<Relay> | undefined;
  /** Loaded and started for the first host or test that asks for it. */
  const openRelay = () => {
    gameRelay ??= import('./relay/index.ts').then(({ startRelay }) => startRelay(relay));
    return gameRelay;
  };
  const find = routeTable({
    ...signInRoutes(accounts, log),
    ...profileRoutes(accounts, folder),
    ...gameRoutes(openRelay),
  });

  const answer = async (request: IncomingMessage, address: URL, body: string): Promise<unknown> => {
    const { route, params } = find(request.method, address);
    const signedIn = () => {
      const token = /^Bearer (.+)$/.exec(request.headers.authorization ?? '')?.[1];
      const caller = token && accounts.read(token);
      if (!caller) throw new Refusal(401, 'Sign in first.');
      return caller;
    };
    return route({ params, query: address.searchParams, body: parseBody(body), signedIn });
  };

  const server = createServer(async (request, response) => {
    try {
      const body = await readText(request);
      const address = new URL(request.url ?? '/', 'http://sandbox');
      const path = address.pathname.replace(BASE, '');
      await onRequest?.({ method: request.method ?? '', path, authorization: request.headers.authorization, body });
      const fault = switches.faults[path];
      if (fault) answerFault(fault, request, response);
      else if (path.startsWith('/themes/')) await serveThemeLibrary(path, response);
      else answerJson(response, 200, await answer(request, address, body));
    } catch (error) {
      if (error instanceof Refusal) answerJson(response, error.status, { message: error.message });
      else {
        log(`${request.method} ${request.url} failed: ${error}`);
        answerJson(response, 500, { message: 'The sandbox failed.' });
      }
    }
  });
  server.listen(port, '127.0.0.1');
  await once(server, 'listening');

  return {
    url: `http://127.0.0.1:${(server.address() as AddressInfo).port}${BASE}`,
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
