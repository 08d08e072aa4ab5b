/** A Socket.IO server that does nothing but take connections, in a process of its own: tells its address. */
import type { AddressInfo } from 'node:net';
import { Server } from 'socket.io';

const server = new Server(0);
const { port } = (server as unknown as { httpServer: { address(): AddressInfo } }).httpServer.address();
process.once('disconnect', () => process.exit());
process.send?.(`http://localhost:${port}`);
