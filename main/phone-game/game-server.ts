/** What this computer serves to phones behind the tunnel: their pages, the card logo and the game's events. */
import { Server } from 'socket.io';
import type { HostEvents } from '../../lib/common/phone-game/protocol.ts';
import type { PhoneNamespace } from '../../lib/common/relay/phones.ts';
import { filesIn } from '../../lib/http/files.ts';
import type { Responder } from '../../lib/http/responder.ts';
import { createWebServer, listen } from '../../lib/http/server.ts';
import type { Picture } from '../../lib/vendor/relay-host/index.ts';

/** The claim and Pass pages are only reached by their own addresses, which refuse while there are no Passes. */
const REDIRECTS = new Map([
  ['/claim.html', '/claim'],
  ['/pass.html', '/pass'],
  ['/', '/digital'],
  ['/join', '/digital'],
]);

const redirects: Responder = (_request, { pathname, search }) => {
  const target = REDIRECTS.get(pathname);
  return target ? new Response(null, { status: 302, headers: { Location: target + search } }) : undefined;
};

export interface GameServer {
  port: number;
  phones: PhoneNamespace<HostEvents>;
  close(): Promise<void>;
}

export const startGameServer = async ({
  code,
  port: wantedPort,
  pages,
  logo,
  routes = [],
}: {
  code: string;
  port: number;
  /** Where the phone pages lie. */
  pages: string;
  /** The card logo, as phones are shown it. */
  logo: Picture | null;
  /** What other rooms answer on this server. They are asked first. */
  routes?: readonly Responder[];
}): Promise<GameServer> => {
  const sendLogo: Responder = (_request, { pathname }) => {
    if (pathname !== '/logo') return undefined;
    if (!logo) return new Response('Logo not found', { status: 404 });
    return new Response(Buffer.from(logo.data), { headers: { 'Content-Type': logo.contentType } });
  };
  const server = createWebServer(...routes, redirects, sendLogo, filesIn(pages));
  const io = new Server(server);
  const port = await listen(server, wantedPort).catch((error) => {
    io.close();
    throw error;
  });
  console.log(`Local server on ${port}`);
  return {
    port,
    phones: io.of(`/${code}`) as unknown as PhoneNamespace<HostEvents>,
    close: async () => {
      const closed = io.close();
      server.closeAllConnections();
      await closed;
    },
  };
};
