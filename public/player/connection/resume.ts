import { PLAYER_PROTOCOL } from '../../../lib/common/phone-game/protocol.ts';
import { passCode } from '../../shared/storage/device.ts';
import { state } from '../state.ts';
import { askHost } from './ask-host.ts';
import { whenGameIsKnown } from './game-owner.ts';
import type { PageSocket } from './socket-type.ts';

const askForSeat = (socket: PageSocket) =>
  whenGameIsKnown(socket, (passAllowed) => {
    const { playerId, gameCode } = state;
    if (state.socket !== socket || !playerId || !gameCode) return;
    const pass = passAllowed ? passCode() : null;
    socket.emit('resume-session', { playerId, gameCode, passCode: pass, protocol: PLAYER_PROTOCOL });
  });

/**
 * Takes the seat up again on a new connection, so that the host's messages for it find the phone. The Pass goes along each
 * time: a guest may have signed in since, and this is the only message that can link the two.
 */
export const resumeSeat = (socket: PageSocket) => {
  if (state.playerId && state.gameCode) askHost(() => askForSeat(socket));
};
