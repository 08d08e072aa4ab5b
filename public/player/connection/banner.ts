/**
 * The one bar that tells of connection trouble: red when the player may need to act, green while the page sorts it out by
 * itself. Phones cut the connection of a page that is out of view, so a return is told apart from a real loss: an alarmed
 * player closes the browser, which is what would really cost them their game.
 */
import { connectionBanner } from '../elements.ts';
import { state } from '../state.ts';
import { away } from './away.ts';

/** How long green may stand in front of the player before it turns red. */
const RESUME_GRACE_MS = 15_000;
/** After so long in red the host has probably begun another game. */
const GAME_MOVED_ON_MS = 180_000;

const RESUMING_MESSAGE = 'Reconnecting and refreshing game information…';
const RECONNECTING_MESSAGE = 'Reconnecting…';
const UNSTABLE_MESSAGE = 'Connection unstable — reconnecting. Keep this page open…';
const GAME_MOVED_ON_MESSAGE = "Still can't reach the game. If the host has started a new round, scan the new code.";

export type Tone = 'alert' | 'info';

let resumeShownAt = 0;
let resumeEscalation: ReturnType<typeof setTimeout> | undefined;
let unstableSince = 0;
let timedEnd: ReturnType<typeof setTimeout> | undefined;

export const hideConnectionBanner = () => {
  clearTimeout(timedEnd);
  connectionBanner.textContent = '';
};

/** With a time it gives way, after that, to whatever the connection calls for by then. */
export const showConnectionBanner = (message: string, forMs = 0, tone: Tone = 'alert') => {
  if (state.gameHasEnded) return;
  clearTimeout(timedEnd);
  connectionBanner.dataset.tone = tone;
  // The same words again would be read out again.
  if (connectionBanner.textContent !== message) connectionBanner.textContent = message;
  if (forMs > 0) timedEnd = setTimeout(showConnectionState, forMs);
};

const stopGrace = () => {
  clearTimeout(resumeEscalation);
  resumeEscalation = undefined;
};

const showUnstableBanner = () => {
  unstableSince ||= Date.now();
  const movedOn = Date.now() - unstableSince >= GAME_MOVED_ON_MS;
  showConnectionBanner(movedOn ? GAME_MOVED_ON_MESSAGE : UNSTABLE_MESSAGE);
};

const graceIsOver = () => {
  resumeEscalation = undefined;
  if (state.socket?.connected) return;
  away.hiddenSinceConnect = false;
  showUnstableBanner();
};

export const showResumingBanner = () => {
  showConnectionBanner(state.playerId ? RESUMING_MESSAGE : RECONNECTING_MESSAGE, 0, 'info');
  if (document.hidden) {
    // Red never waits for a page that comes back into view.
    stopGrace();
    return;
  }
  resumeShownAt ||= Date.now();
  resumeEscalation ??= setTimeout(graceIsOver, Math.max(0, RESUME_GRACE_MS - (Date.now() - resumeShownAt)));
};

/** The page is out of sight, or has been since its last good connection. */
export const resumingFromBackground = () => document.hidden || away.hiddenSinceConnect;

export const showConnectionState = () => {
  if (state.relayRefused || !state.socket || state.socket.connected) hideConnectionBanner();
  else if (resumingFromBackground()) showResumingBanner();
  else showUnstableBanner();
};

/** A connection, or a page going out of sight, starts both clocks afresh. */
export const resetBannerClocks = () => {
  resumeShownAt = 0;
  unstableSince = 0;
  stopGrace();
};
