/**
 * Phones in a process of their own that all come back at once. For each address it is sent, it tells when every phone holds
 * its cards and songs again, or without seats when every phone is connected.
 */
import { io } from 'socket.io-client';
import { PLAYER_PROTOCOL } from '../../lib/common/phone-game/protocol.ts';

export interface ReturningPhones {
  address: string;
  count: number;
  /** Whose seats they take, one a phone. */
  seats?: { gameCode: string; playerIds: string[] };
}

process.on('message', async ({ address, count, seats }: ReturningPhones) => {
  const phones = Array.from({ length: count }, () =>
    io(address, { forceNew: true, transports: ['websocket'], reconnection: false }),
  );
  const back = phones.map(async (phone, index) => {
    const done = Promise.withResolvers<void>();
    phone.once(seats ? 'played-history' : 'connect', () => done.resolve());
    if (seats) {
      const { gameCode, playerIds } = seats;
      phone.emit('resume-session', { playerId: playerIds[index], gameCode, protocol: PLAYER_PROTOCOL });
      phone.emit('get-settings', () => {});
    }
    return done.promise;
  });
  await Promise.all(back);
  for (const phone of phones) phone.disconnect();
  process.send?.(address);
});
process.once('disconnect', () => process.exit());
