/** The page's way to the laptop, which a phone loses each time it sleeps. */
import { loseUnheardPresses, showConnection } from './presses.ts';
import { signIn } from './sign-in.ts';
import { socket } from './socket.ts';

/** A return shows in several events at once. */
const ONE_RETURN_MS = 1000;
let returnedAt = performance.now();

/** Brings the whole picture up to date, without waiting for the next attempt of a connection that was lost. */
const comeBack = () => {
  if (document.visibilityState === 'hidden' || performance.now() - returnedAt < ONE_RETURN_MS) return;
  returnedAt = performance.now();
  if (socket.connected) socket.emit('refresh');
  else socket.disconnect().connect();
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
