/** The server that the host's phone talks to, on the venue's network. */
import type { IncomingMessage } from 'node:http';
import type { Socket as Connection } from 'node:net';
import { networkInterfaces } from 'node:os';
import { Server } from 'socket.io';
import type { Responder } from '../../lib/http/responder.ts';
import { routes } from '../../lib/http/routes.ts';
import { createWebServer, listen } from '../../lib/http/server.ts';
import { remoteHosts, remoteRequestAllowed } from '../../lib/remote/remote-origin.ts';
import type { RemoteIo } from './phones.ts';

/** Room for any press. */
const MESSAGE_MAX_BYTES = 10_000;

/**
 * Within the two a phone without a network knows it, and says so. Until then what is pressed may still arrive, and is not to
 * arrive much later.
 */
const HEARTBEAT = { pingInterval: 2000, pingTimeout: 4000 };

const isAllowed = ({ headers, socket }: IncomingMessage) =>
  remoteRequestAllowed(headers, remoteHosts(networkInterfaces(), socket.localPort ?? 0));

const gate: Responder = (request) =>
  isAllowed(request)
    ? undefined
    : new Response('Open the remote at the address shown on the laptop.', {
        status: 403,
        headers: { 'Content-Type': 'text/plain' },
      });

/** Each run of the remote has a page of its own, and no other site's page may frame it. */
const answerWith = (content: string, type: string) => () =>
  new Response(content, {
    headers: {
      'Content-Type': `${type}; charset=utf-8`,
      'Cache-Control': 'no-store',
      'Content-Security-Policy': "frame-ancestors 'none'",
    },
  });

/** Rejects when another program holds the port. */
export const openRemoteServer = async (wantedPort: number, { page, script }: { page: string; script: string }) => {
  const server = createWebServer(
    gate,
    routes({ 'GET /': answerWith(page, 'text/html'), 'GET /remote.js': answerWith(script, 'text/javascript') }),
  );
  const io: RemoteIo = new Server(server, {
    ...HEARTBEAT,
    maxHttpBufferSize: MESSAGE_MAX_BYTES,
    allowRequest: (request, decide) => decide(null, isAllowed(request)),
  });
  const connections = new Set<Connection>();
  server.on('connection', (connection) => {
    connections.add(connection);
    connection.once('close', () => connections.delete(connection));
  });
  const close = async () => {
    const closed = io.close();
    // A phone that sleeps would not hang up for a while, and hold the port.
    for (const connection of connections) connection.destroy();
    await closed;
  };
  try {
    return { io, port: await listen(server, wantedPort, '0.0.0.0'), close };
  } catch (error) {
    await close();
    throw error;
  }
};
