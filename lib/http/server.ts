/** A web server made of responders: the routes of a room, the files of a folder, a gate in front of them. */
import { once } from 'node:events';
import { createServer, type IncomingMessage, type Server, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { pipeline } from 'node:stream/promises';
import type { Responder } from './responder.ts';

const firstAnswer = async (request: IncomingMessage, responders: readonly Responder[]): Promise<Response> => {
  const { url = '/' } = request;
  const address = URL.parse(url.startsWith('/') ? `http://server${url}` : url);
  if (!address) return new Response('Bad request', { status: 400 });
  for (const responder of responders) {
    const answer = await responder(request, address);
    if (answer) return answer;
  }
  return new Response('Not found', { status: 404 });
};

const send = async ({ status, headers, body }: Response, response: ServerResponse) => {
  response.setHeaders(headers).writeHead(status);
  if (body) await pipeline(body, response);
  else response.end();
};

/** Each request goes to the responders in turn until one answers; what none answers is not found. It does not listen yet. */
export const createWebServer = (...responders: Responder[]): Server =>
  createServer((request, response) => {
    firstAnswer(request, responders)
      .then((answer) => send(answer, response))
      // Whoever hung up hears nothing more, and an answer that broke off must not look whole.
      .catch(() => response.destroy());
  });

/** Resolves with the port once the server listens: port 0 takes a free one. Rejects when another program holds the port. */
export const listen = async (server: Server, port: number, host?: string): Promise<number> => {
  server.listen(port, host);
  await once(server, 'listening');
  return (server.address() as AddressInfo).port;
};
