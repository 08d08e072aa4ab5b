import { isRecord } from '../../shared/storage/read.ts';
import { gameOf } from '../connection/page-socket.ts';
import type { PageSocket } from '../connection/socket-type.ts';
import { state } from '../state.ts';
import { onSettings } from './settings.ts';

/** Asks the game's host. What comes after the page has moved to another connection is for nobody. */
export const askSettings = (socket: PageSocket | null, take: (settings: Record<string, unknown>) => void) => {
  if (!socket?.connected || !gameOf(socket)) return;
  socket.emit('get-settings', (answer) => {
    if (socket === state.socket && isRecord(answer) && !answer.error) take(answer);
  });
};

export const askForSettings = (socket: PageSocket | null) => askSettings(socket, onSettings);
