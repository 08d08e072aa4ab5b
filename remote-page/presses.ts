/** Sends what is pressed to the laptop: once, and now or never. */
import type { RemoteCommand } from '../lib/common/remote/commands.ts';
import { byId } from './by-id.ts';
import { showNotice } from './notice.ts';
import { socket } from './socket.ts';

/** Two taps within this time are one. */
const ONE_PRESS_MS = 400;

const lastSent = new Map<string, number>();
let unheard = 0;

const tellNotSent = () => showNotice('Not connected to the laptop – that press was not sent.');

export const showConnection = (text: string, connected: boolean) => {
  const line = byId('status');
  line.textContent = text;
  line.classList.toggle('lost', !connected);
};

/** Presses with the same key count as one in quick succession. False when nothing was sent. */
export const sendCommand = (command: RemoteCommand, key: string = command.action): boolean => {
  const now = performance.now();
  if (now - (lastSent.get(key) ?? Number.NEGATIVE_INFINITY) < ONE_PRESS_MS) return false;
  // Kept back, it would take the laptop by surprise once the connection returns.
  if (!socket.connected) {
    showConnection('⚠️ Disconnected – press ignored', false);
    tellNotSent();
    return false;
  }
  lastSent.set(key, now);
  unheard += 1;
  socket.emit('command', command, () => {
    unheard -= 1;
  });
  return true;
};

/** The page learns late that its network is gone: what it sent meanwhile has not arrived. */
export const loseUnheardPresses = () => {
  if (unheard > 0) tellNotSent();
  unheard = 0;
};
