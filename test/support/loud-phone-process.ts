/** A phone with a page of its own: sends whatever it likes as fast as it can to the game it is told of, until it is ended. */
import { setImmediate as nextTurn } from 'node:timers/promises';
import { io } from 'socket.io-client';
import { PLAYER_PROTOCOL } from '../../lib/common/phone-game/protocol.ts';

const AT_ONCE = 500;

process.on('message', async ({ address, code }: { address: string; code: string }) => {
  const phone = io(address, { forceNew: true, transports: ['websocket'] });
  let sent = 0;
  const said = () => {
    sent += 1;
    const request = { name: `Loud ${sent}`, cards: 2, code, deviceId: `${sent}`.repeat(30), protocol: PLAYER_PROTOCOL };
    return [
      ['join-request', request],
      ['join-request', { ...request, passCode: String(sent).padStart(6, 'A') }],
      ['resume-session', { playerId: `${sent}`, gameCode: code, protocol: PLAYER_PROTOCOL }],
      ['call-bingo', { playerId: `${sent}`, cardNumber: sent }],
      ['get-settings', 'x'.repeat(500)],
    ] as const;
  };
  phone.once('connect', () => process.send?.(address));
  for (;;) {
    for (let message = 0; message < AT_ONCE; message += 1) {
      const all = said();
      const [event, data] = all[sent % all.length] ?? all[0];
      phone.emit(event, data);
    }
    await nextTurn();
    // What the connection cannot carry yet is not piled up here.
    while (phone.io.engine?.writeBuffer.length > AT_ONCE) await nextTurn();
  }
});
process.once('disconnect', () => process.exit());
