/** The page's one connection: to its game's namespace, or to the root while it knows no game. */
import type { ManagerOptions, SocketOptions } from 'socket.io-client';
import { state } from '../state.ts';
import { connectionAuth } from './reason.ts';
import type { PageSocket } from './socket-type.ts';

/** The client that the serving host brings along, loaded before the page's own script. */
declare const io: (namespace: string, options?: Partial<ManagerOptions & SocketOptions>) => PageSocket;

const RECONNECTION = {
  reconnection: true,
  reconnectionAttempts: Number.POSITIVE_INFINITY,
  reconnectionDelay: 1000,
  reconnectionDelayMax: 5000,
  randomizationFactor: 0.5,
};

const games = new WeakMap<PageSocket, string>();

/** The game that a connection leads to; none for the root. */
export const gameOf = (socket: PageSocket): string | null => games.get(socket) ?? null;

const gameSocket = (code: string): PageSocket => {
  // Asked at every attempt: the reason for connecting changes from one to the next.
  const socket = io(`/${code}`, { ...RECONNECTION, auth: (say) => say(connectionAuth(code)) });
  games.set(socket, code);
  return socket;
};

/** The connection whose first attempt is still under way: none is lost, and a join can wait for it. */
let opening: PageSocket | null = null;

export const isOpening = (socket: PageSocket) => socket === opening;

let bindGameSocketHandlers = (_socket: PageSocket) => {};

/** Says how every connection of the page is listened to, before the first is made. */
export const bindSocketsWith = (bind: (socket: PageSocket) => void) => {
  bindGameSocketHandlers = bind;
};

/** The client gives up after a refusal, and when it was let go. */
export const connectAgain = (socket: PageSocket, afterMs: number) =>
  setTimeout(() => {
    if (state.socket === socket && !socket.connected && !state.gameHasEnded) socket.connect();
  }, afterMs);

/** Leaves the connection there is and opens the one to the game of `code`, or to the root without one. */
export const connectTo = (code: string | null) => {
  state.socket?.disconnect();
  const socket = code ? gameSocket(code) : io('/');
  state.socket = socket;
  state.relayRefused = false;
  opening = socket;
  for (const outcome of ['connect', 'connect_error'] as const) {
    socket.once(outcome, () => {
      if (isOpening(socket)) opening = null;
    });
  }
  bindGameSocketHandlers(socket);
};
