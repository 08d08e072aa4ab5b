/**
 * What the page asks of its host until an answer comes. Between the two stands the relay, which takes in a question also while
 * the host's own connection is gone, and may not know that yet.
 */
import { state } from '../state.ts';

const ASK_AGAIN_MS = 10_000;

let pending: (() => void) | null = null;
let again: ReturnType<typeof setInterval> | undefined;

/** One question at a time: a phone has a seat, or asks for one. Asked twice, the host answers the same. */
export const askHost = (ask: () => void) => {
  hostAnswered();
  pending = ask;
  again = setInterval(() => state.socket?.connected && ask(), ASK_AGAIN_MS);
  ask();
};

export const hostAnswered = () => {
  clearInterval(again);
  pending = null;
};

/** The host can hear again. */
export const askHostAgain = () => {
  if (pending) askHost(pending);
};
