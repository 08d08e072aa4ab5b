/** Follows the connection and the page's own comings and goings. */
import { retakeWakeLock } from '../boxes/wake-lock.ts';
import { state } from '../state.ts';
import { away } from './away.ts';
import { hideConnectionBanner, resetBannerClocks, showConnectionState, showResumingBanner } from './banner.ts';
import { connectAgain, gameOf } from './page-socket.ts';
import { markLostOnScreen, noteConnected, noteHidden, noteRestored, noteShown, noteUnloading } from './reason.ts';
import type { PageSocket } from './socket-type.ts';

const LET_GO_RETRY_MS = 2000;

export const onConnected = (socket: PageSocket) => {
  away.hiddenSinceConnect = false;
  away.awaySinceConnect = document.hidden;
  const code = gameOf(socket);
  if (code) noteConnected(code);
  resetBannerClocks();
  hideConnectionBanner();
};

export const onDisconnected = (socket: PageSocket, reason: string) => {
  // The page itself is changing its connection.
  if (reason === 'io client disconnect') return;
  const letGo = reason === 'io server disconnect';
  // Not all in the same moment: a whole room can be let go at once.
  if (letGo) connectAgain(socket, LET_GO_RETRY_MS * (0.5 + Math.random()));
  else if (gameOf(socket)) markLostOnScreen();
  showConnectionState();
};

const followVisibility = () => {
  if (document.hidden) {
    away.hiddenSinceConnect = true;
    away.awaySinceConnect = true;
    noteHidden();
    resetBannerClocks();
    return;
  }
  noteShown();
  if (state.socket && !state.socket.connected) showResumingBanner();
};

export const watchVisibility = () => {
  document.addEventListener('visibilitychange', () => {
    followVisibility();
    retakeWakeLock();
  });
  window.addEventListener('pagehide', noteUnloading);
  window.addEventListener('pageshow', (event) => {
    // An ordinary load must not open with a banner.
    if (!event.persisted) return;
    noteRestored();
    away.hiddenSinceConnect = true;
    away.awaySinceConnect = true;
    resetBannerClocks();
    followVisibility();
    retakeWakeLock();
  });
};
