/** Answers phones' web requests that the relay passes on with a server of this machine. */
import type { RelayedAnswer, RelayedRequest } from './messages.ts';

/** Below the relay's own 10 s, so that a slow answer is told as the host's. */
const PROXY_TIMEOUT_MS = 9000;
const MAX_PROXY_BODY_BYTES = 256 * 1024;

const refusal = (status: number, error: string, message: string): RelayedAnswer => ({
  status,
  body: JSON.stringify({ error, message }),
});

export const notFound = () => refusal(404, 'not found', 'Not found.');

/** Whatever a server could read as another path than the one that is written. */
const AMBIGUOUS = /%2e|%2f|%5c|\\|\/\/|\/\.{1,2}(?:\/|$)/i;

/** The address of a path below /api/; null for any other, however it is written. */
const localAddress = (base: URL, path: string): URL | null => {
  if (!path.startsWith('/') || AMBIGUOUS.test(path)) return null;
  const address = URL.parse(path, base);
  const itself = address?.origin === base.origin && address.pathname === path && path.startsWith('/api/');
  return itself ? address : null;
};

/** Makes the handler of relayed requests for the server at `base`. Only what is below its /api/ can be reached. */
export const proxyTo = (base: string) => {
  const server = new URL(base);
  return async ({ method, path, query, body }: RelayedRequest): Promise<RelayedAnswer> => {
    const verb = String(method ?? 'GET').toUpperCase();
    if (verb !== 'GET' && verb !== 'POST') return refusal(405, 'method', 'Not allowed.');
    const address = localAddress(server, String(path ?? ''));
    if (!address) return notFound();
    for (const [name, values] of Object.entries(query ?? {})) {
      for (const value of [values].flat()) if (typeof value === 'string') address.searchParams.append(name, value);
    }
    const sendsBody = verb === 'POST' && body !== undefined && body !== null;
    const response = await fetch(address, {
      method: verb,
      // A server that sends the phone elsewhere must not send this machine there.
      redirect: 'manual',
      signal: AbortSignal.timeout(PROXY_TIMEOUT_MS),
      ...(sendsBody && { headers: { 'content-type': 'application/json' }, body: JSON.stringify(body) }),
    });
    const text = await response.text();
    if (text.length > MAX_PROXY_BODY_BYTES) {
      return refusal(502, 'too large', 'The host sent an answer that was too large to carry.');
    }
    return { status: response.status, body: text };
  };
};
