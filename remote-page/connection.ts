/** The page's way to the laptop, which a phone loses each time it sleeps. */
import { loseUnheardPresses, showConnection } from './presses.ts';
import { signIn } from './sign-in.ts';
import { socket } from './socket.ts';

/** An attempt that is younger is left to itself: a return shows in several events at once. */
const ATTEMPT_MS = 1000;
let triedAt = performance.now();

/** Brings the picture up to date, or the connection back, without the wait before its next attempt. */
const comeBack = () => {
  if (document.visibilityState === 'hidden') return;
  if (socket.connected) {
    socket.emit('refresh');
    return;
  }
  if (socket.active && performance.now() - triedAt < ATTEMPT_MS) return;
  triedAt = performance.now();
  socket.disconnect().connect();
};

export const followConnection = () => {
  socket.on('connect', () => {
    signIn();
    showConnection('✅ Connected to Tavelo Bingo', true);
  });
  socket.on('disconnect', () => {
    showConnection('⚠️ Disconnected – reconnecting…', false);
    loseUnheardPresses();
  });
  for (const event of ['pageshow', 'focus', 'online']) addEventListener(event, comeBack);
  document.addEventListener('visibilitychange', comeBack);
};
