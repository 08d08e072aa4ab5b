/**
 * Whose game this is. On the relay the games of all businesses share one store, so the Pass in it may be another business's:
 * the relay's own script drops such a Pass as soon as the relay has named the owner. What carries the Pass waits for that.
 */
import type { PageSocket } from './socket-type.ts';

declare global {
  interface Window {
    /** Only on pages that the relay serves. */
    __taveloCheckOwner?: (owner: string | undefined) => void;
  }
}

type Send = (passAllowed: boolean) => void;

/** A relay speaks as soon as the connection is open. */
const OWNER_WAIT_MS = 3000;

const gameKnownOn = new WeakSet<PageSocket>();
const awaitingGame = new WeakMap<PageSocket, Set<Send>>();

export const onRelayGame = (socket: PageSocket, game: { owner?: string } | undefined) => {
  window.__taveloCheckOwner?.(game?.owner);
  gameKnownOn.add(socket);
  const waiting = awaitingGame.get(socket);
  // Out of the list first: each goes once, and not again when its wait is over.
  const sends = [...(waiting ?? [])];
  waiting?.clear();
  for (const send of sends) send(true);
};

/** The next connection must be vouched for again. */
export const forgetOwner = (socket: PageSocket) => gameKnownOn.delete(socket);

/** Sends once, with leave to carry the Pass when the owner is known in time. A join never fails for it. */
export const whenGameIsKnown = (socket: PageSocket, send: Send) => {
  if (!window.__taveloCheckOwner || gameKnownOn.has(socket)) {
    send(true);
    return;
  }
  const waiting = awaitingGame.get(socket) ?? new Set();
  awaitingGame.set(socket, waiting.add(send));
  const giveUpLater = () =>
    setTimeout(() => {
      if (waiting.delete(send)) send(false);
    }, OWNER_WAIT_MS);
  // A slow handshake must not use up the wait.
  if (socket.connected) giveUpLater();
  else socket.once('connect', giveUpLater);
};
