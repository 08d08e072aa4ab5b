import { createSocket } from 'node:dgram';
import { once } from 'node:events';
import { networkInterfaces } from 'node:os';

/** Reserved for documentation, so it lies outside and belongs to nobody. */
const OUTSIDE = '192.0.2.1';

/** Connecting a UDP socket sends nothing; it only has the system choose the way. */
const addressOfWayOut = async (): Promise<string> => {
  const socket = createSocket('udp4');
  try {
    socket.connect(9, OUTSIDE);
    await once(socket, 'connect');
    return socket.address().address;
  } finally {
    socket.close();
  }
};

const firstAddress = () =>
  Object.values(networkInterfaces())
    .flatMap((addresses) => addresses ?? [])
    .find(({ family, internal }) => family === 'IPv4' && !internal)?.address;

/**
 * The address at which other devices of the network reach this computer: that of its own way out, as the system's list begins
 * with a virtual adapter on many laptops.
 */
export const getLocalIP = async (): Promise<string> => addressOfWayOut().catch(() => firstAddress() ?? '127.0.0.1');
