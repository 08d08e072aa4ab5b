/**
 * After a change of network a phone can keep what looks like an open connection on which nothing arrives any more. The
 * client's own heartbeat takes a minute and a half to notice; meanwhile songs go unmarked and Call Bingo stays dark. So while
 * the page is on screen it asks the relay every few seconds.
 */
import { state } from '../state.ts';
import { away } from './away.ts';
import { showConnectionState } from './banner.ts';
import { clearTabAway, markLostOnScreen } from './reason.ts';
import type { PageSocket } from './socket-type.ts';

const RELAY_WATCH_EVERY_MS = 5000;
const RELAY_WATCH_ANSWER_MS = 4000;
const RELAY_WATCH_MISSES = 2;
const HARD_RESTART_MS = 1000;

/** The client's connection under the socket: it hears every packet, whatever it is. */
type Engine = PageSocket['io']['engine'];

interface Watch {
  socket: PageSocket;
  engine: Engine;
  interval: ReturnType<typeof setInterval>;
  misses: number;
  /** A relay that does not know the question must not cost a working connection. */
  proven: boolean;
  heardAt: number;
  onPacket: () => void;
}

let watch: Watch | null = null;

const stop = () => {
  if (!watch) return;
  clearInterval(watch.interval);
  watch.engine.off('packet', watch.onPacket);
  watch = null;
};

const giveUp = ({ socket, engine }: Watch) => {
  console.warn('The relay has stopped answering: reconnecting');
  stop();
  markLostOnScreen();
  engine.close();
  // Closing can wait for a last message that a dead connection never takes.
  setTimeout(() => {
    if (state.socket !== socket || !socket.connected || socket.io.engine !== engine) return;
    socket.disconnect().connect();
    showConnectionState();
  }, HARD_RESTART_MS);
};

const onAnswer = (current: Watch) => {
  current.proven = true;
  current.misses = 0;
  if (document.hidden) return;
  // A short look away that the connection has survived is over.
  away.awaySinceConnect = false;
  clearTabAway();
};

const onSilence = (current: Watch) => {
  const heard = Date.now() - current.heardAt < RELAY_WATCH_EVERY_MS;
  if (!current.proven || document.hidden || heard) {
    current.misses = 0;
    return;
  }
  current.misses += 1;
  if (current.misses >= RELAY_WATCH_MISSES) giveUp(current);
};

const ask = (current: Watch) => {
  const { socket } = current;
  if (document.hidden || !socket.connected) {
    current.misses = 0;
    return;
  }
  socket.timeout(RELAY_WATCH_ANSWER_MS).emit('relay:ping', (late) => {
    if (watch !== current || !socket.connected) return;
    if (late) onSilence(current);
    else onAnswer(current);
  });
};

export const startRelayWatch = (socket: PageSocket) => {
  stop();
  // The client comes from the serving host, and an older one cannot limit the wait for an answer.
  if (typeof socket.timeout !== 'function') return;
  const { engine } = socket.io;
  const current: Watch = {
    socket,
    engine,
    interval: setInterval(() => ask(current), RELAY_WATCH_EVERY_MS),
    misses: 0,
    proven: false,
    heardAt: Date.now(),
    onPacket: () => {
      current.heardAt = Date.now();
    },
  };
  engine.on('packet', current.onPacket);
  watch = current;
  ask(current);
};

export const stopRelayWatch = (socket: PageSocket) => {
  if (watch?.socket === socket) stop();
};
