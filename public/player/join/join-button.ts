/*
 * Keeps the Join button disabled while a request is out. One shared timer frees it after ten
 * seconds without an answer, and may show a banner if the socket is down.
 */
import { resumingFromBackground, showConnectionBanner } from '../connection/banner.ts';
import { joinButton } from '../elements.ts';
import { state } from '../state.ts';

const ANSWER_WAIT_MS = 10_000;
const MAYBE_NOT_SENT_MESSAGE = 'Connection unstable — your request may not have been sent. Please try again.';

let joinRequestTimeout: ReturnType<typeof setTimeout> | undefined;

/** Busy until the host answers, or for ten seconds. */
export const setJoinButtonBusy = (busy: boolean) => {
  // Each press gets its own full wait; an older timer would free the button too early.
  clearTimeout(joinRequestTimeout);
  joinButton.disabled = busy;
  joinButton.textContent = busy ? 'Joining…' : 'Join';
  if (!busy) return;
  joinRequestTimeout = setTimeout(() => {
    setJoinButtonBusy(false);
    if (!state.socket?.connected && !resumingFromBackground()) showConnectionBanner(MAYBE_NOT_SENT_MESSAGE);
  }, ANSWER_WAIT_MS);
};
