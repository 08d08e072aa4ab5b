/** What this computer serves to phones behind the tunnel: their pages, the card logo and the game's events. */
import { once } from 'node:events';
import { existsSync } from 'node:fs';
import { createServer, type IncomingMessage, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { Server } from 'socket.io';
import type { HostEvents } from '../../lib/common/phone-game/protocol.ts';
import type { PhoneNamespace } from '../../lib/common/relay/phones.ts';
import { sendFile, sendPhonePage } from '../../lib/relay/phone-pages.ts';

/** The claim and Pass pages are only reached by their own addresses, which refuse while there are no Passes. */
const REDIRECTS = new Map([
  ['/claim.html', '/claim'],
  ['/pass.html', '/pass'],
  ['/', '/digital'],
  ['/join', '/digital'],
]);

export interface GameServer {
  port: number;
  phones: PhoneNamespace<HostEvents>;
  close(): Promise<void>;
}

export const startGameServer = async (options: {
  code: string;
  port: number;
  /** Where the phone pages lie. */
  pages: string;
  logo: string | null;
}): Promise<GameServer> => {
  const logo = options.logo && existsSync(options.logo) ? options.logo : null;

  const answer = async (request: IncomingMessage, response: ServerResponse) => {
    const [path = '', query] = (request.url ?? '/').split('?', 2);
    const redirect = REDIRECTS.get(path);
    if (redirect) return response.writeHead(302, { Location: query ? `${redirect}?${query}` : redirect }).end();
    if (path === '/logo' && logo) return sendFile(logo, request, response);
    if (await sendPhonePage(options.pages, path, request, response)) return;
    response.writeHead(404).end(path === '/logo' ? 'Logo not found' : 'Not found');
  };

  const server = createServer((request, response) => {
    answer(request, response).catch(() => response.destroy());
  });
  const io = new Server(server);
  server.listen(options.port);
  try {
    await once(server, 'listening');
  } catch (error) {
    io.close();
    throw error;
  }
  const { port } = server.address() as AddressInfo;
  console.log(`Local server on ${port}`);
  return {
    port,
    phones: io.of(`/${options.code}`) as unknown as PhoneNamespace<HostEvents>,
    close: async () => {
      const closed = io.close();
      server.closeAllConnections();
      await closed;
    },
  };
};
