/**
 * Stands in for the game relay, which carries a phone game between its host and the players' phones. Its address names
 * `localhost`: browsers and the application take that one address without encryption, and only on this machine.
 */
import { join } from 'node:path';
import { Server } from 'socket.io';
import { filesIn } from '../../lib/http/files.ts';
import { createWebServer, listen } from '../../lib/http/server.ts';
import { randomCode } from '../../lib/players/short-code.ts';
import { CLOCKS, type Clocks } from './clocks.ts';
import type { Game, Holder } from './game.ts';
import { serveHosts } from './hosts.ts';
import { servePhones } from './phones.ts';
import { noSwitches } from './switches.ts';
import { createVouchers } from './vouchers.ts';
import { phoneSite } from './web.ts';

const CODE_LENGTH = 4;
const LARGEST_FRAME = 2_000_000;

export interface RelayOptions {
  port?: number;
  /** Where the phone pages lie. */
  pages?: string;
  clocks?: Partial<Clocks>;
}

export const startRelay = async ({
  port = 0,
  pages = join(import.meta.dirname, '../../dist/public'),
  clocks: changed = {},
}: RelayOptions = {}) => {
  const clocks = { ...CLOCKS, ...changed };
  const switches = noSwitches();
  /** By code. Those that have ended stay, so that their phones learn it and nobody gets their code. */
  const games = new Map<string, Game>();
  const tickets = createVouchers<Holder>(clocks.ticketLife);
  const receipts = createVouchers<Game>(clocks.receiptLife);

  const newCode = (): string => {
    const code = randomCode(CODE_LENGTH);
    return games.has(code) ? newCode() : code;
  };

  const web = { games, switches, patience: clocks.answer };
  const server = createWebServer(phoneSite(web, filesIn(pages)));
  const io = new Server(server, { maxHttpBufferSize: LARGEST_FRAME, pingInterval: 25_000, pingTimeout: 60_000 });
  serveHosts(io, {
    games,
    newCode,
    admit: tickets.spend,
    receiptFor: receipts.issue,
    clocks,
    switches,
  });
  servePhones(io, games, switches);
  const listeningOn = await listen(server, port, '127.0.0.1');

  return {
    url: `http://localhost:${listeningOn}`,
    switches,
    games,
    issueTicket: tickets.issue,
    /** The game that the receipt proves; undefined for one that is made up or too old. */
    readReceipt: receipts.read,
    /** Breaks the connection of every host. They are back at once, unless the switch for their network says otherwise. */
    dropHosts: () => {
      for (const game of games.values()) game.host?.conn.close();
    },
    async close() {
      const closed = io.close();
      server.closeAllConnections();
      await closed;
    },
  };
};

export type Relay = Awaited<ReturnType<typeof startRelay>>;
