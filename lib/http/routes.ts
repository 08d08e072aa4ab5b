import type { IncomingMessage } from 'node:http';
import { Refusal, refusalAnswer } from './refusal.ts';
import type { Responder } from './responder.ts';

/** A request as a route sees it. */
export interface Call {
  /** The route as its table names it, the same for every value in its path: `GET /api/pass/:code`. */
  readonly route: string;
  /** The named parts of the path. */
  readonly params: Readonly<Record<string, string | undefined>>;
  readonly query: URLSearchParams;
  readonly request: IncomingMessage;
}

/** `GET /api/pass/:code` and what answers it. */
export type RouteTable<Route> = Readonly<Record<`${'GET' | 'POST' | 'PATCH' | 'DELETE'} /${string}`, Route>>;

/** Answers with a value, which is sent as JSON, or with a whole `Response`; throws a `Refusal`. */
export type Route = (call: Call) => unknown;

const decoded = (part: string | undefined) => {
  try {
    return part && decodeURIComponent(part);
  } catch {
    return part;
  }
};

/** Makes the look-up of a request's route. A part of a path such as `:code` stands for any text. */
export const findIn = <R>(table: RouteTable<R>) => {
  const entries = Object.entries<R>(table).map(([name, route]) => {
    const [method, pathname = ''] = name.split(' ');
    return { name, method, pattern: new URLPattern({ pathname }), route };
  });
  return (request: IncomingMessage, address: URL) => {
    for (const { name, method, pattern, route } of entries) {
      const match = method === request.method && pattern.exec({ pathname: address.pathname });
      if (!match) continue;
      const params = Object.fromEntries(
        Object.entries(match.pathname.groups).map(([part, value]) => [part, decoded(value)]),
      );
      return { route, call: { route: name, params, query: address.searchParams, request } satisfies Call };
    }
    return undefined;
  };
};

/** Answers what the table names. A route that fails is logged by its name: addresses can hold what opens a player's Pass. */
export const routes = (table: RouteTable<Route>): Responder => {
  const find = findIn(table);
  return async (request, address) => {
    const found = find(request, address);
    if (!found) return undefined;
    try {
      const answer = await found.route(found.call);
      return answer instanceof Response ? answer : Response.json(answer);
    } catch (error) {
      if (error instanceof Refusal) return refusalAnswer(error);
      console.error(`${found.call.route} failed:`, error);
      return refusalAnswer(new Refusal(500, 'Something went wrong'));
    }
  };
};
