/** What this computer serves to phones behind the tunnel: their pages as plain files, the card logo and the game's events. */
import { once } from 'node:events';
import { createReadStream, existsSync, readdirSync, statSync } from 'node:fs';
import { createServer, type IncomingMessage, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { extname, join, sep } from 'node:path';
import { Server } from 'socket.io';
import type { HostEvents } from '../../lib/common/phone-game/protocol.ts';
import type { PhoneNamespace } from '../../lib/common/relay/phones.ts';

const TYPES: Readonly<Record<string, string>> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.svg': 'image/svg+xml',
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.jpeg': 'image/jpeg',
  '.gif': 'image/gif',
  '.webp': 'image/webp',
  '.mp3': 'audio/mpeg',
  '.wav': 'audio/wav',
};

/** The claim and Pass pages are only reached by their own addresses, which refuse while there are no Passes. */
const REDIRECTS = new Map([
  ['/claim.html', '/claim'],
  ['/pass.html', '/pass'],
  ['/', '/digital'],
  ['/join', '/digital'],
]);

/** The phone pages' files by the path that a phone asks for. Nothing else of this computer can be named. */
const phoneFiles = (folder: string): Map<string, string> => {
  const names = existsSync(folder) ? readdirSync(folder, { recursive: true, encoding: 'utf8' }) : [];
  const files = new Map(names.map((name) => [`/${name.replaceAll(sep, '/')}`, join(folder, name)]));
  for (const [path, file] of files) if (!statSync(file).isFile()) files.delete(path);
  const player = files.get('/digital.html');
  if (player) files.set('/digital', player);
  return files;
};

const refuse = (response: ServerResponse, text: string) =>
  response.writeHead(404, { 'Content-Type': 'text/plain; charset=utf-8' }).end(text);

const sendFile = (response: ServerResponse, file: string) => {
  const stream = createReadStream(file);
  stream.once('open', () => {
    response.writeHead(200, { 'Content-Type': TYPES[extname(file).toLowerCase()] ?? 'application/octet-stream' });
    stream.pipe(response);
  });
  stream.once('error', () => (response.headersSent ? response.destroy() : refuse(response, 'Not found')));
};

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
  const files = phoneFiles(options.pages);
  const logo = options.logo && existsSync(options.logo) ? options.logo : null;

  const answer = (request: IncomingMessage, response: ServerResponse) => {
    const [path = '', query] = (request.url ?? '/').split('?', 2);
    const redirect = REDIRECTS.get(path);
    const file = path === '/logo' ? logo : files.get(path);
    if (redirect) response.writeHead(302, { Location: query ? `${redirect}?${query}` : redirect }).end();
    else if (file) sendFile(response, file);
    else refuse(response, path === '/logo' ? 'Logo not found' : 'Not found');
  };

  const server = createServer(answer);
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
