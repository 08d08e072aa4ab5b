/** Keeps the host signed in: renews the access token ahead of its end, one request at a time. */
import { once } from 'node:events';
import { clockAhead, renewalDelay, renewalTime } from '../../lib/account/access-token.ts';
import { UNREACHABLE } from '../../lib/account/failure-message.ts';
import { errorMessage } from '../../lib/common/error-message.ts';
import { readCapped } from '../../lib/http/read-capped.ts';
import { config } from '../configuration/index.ts';
import { getDeviceId } from './device-id.ts';
import { getAuthToken, getRefreshToken, storeTokensAtLast, writeAuthTokens } from './tokens.ts';

/** The server spends the old refresh token before it answers: an answer that nobody waits for costs the host the session. */
const REFRESH_TIMEOUT = 3 * 60_000;
const MAX_ANSWER_BYTES = 100_000;
/** What a call waits for the refresh, as long as the old token may still do, and once it was refused. */
const PATIENCE = 2000;
const LAST_PATIENCE = 10_000;
const SIGN_OUT_TIMEOUT = 5000;

let timer: NodeJS.Timeout | undefined;
/** As the last token that came from the server showed it: a laptop's clock may be hours off. */
let ahead = 0;

/** Arms the timer that renews the stored token when most of its life has passed. */
export const scheduleTokenRefresh = () => {
  clearTimeout(timer);
  const token = getAuthToken();
  const delay = token && renewalDelay(token, ahead);
  if (delay) timer = setTimeout(refreshAuthToken, delay).unref();
};

/** Keeps what a sign-in or a refresh answered; without a new refresh token the old one stays good. */
export const setAuthTokens = (token: string | undefined, refreshToken: string | undefined) => {
  if (token) ahead = clockAhead(token);
  writeAuthTokens(refreshToken ? { token, refreshToken } : { token });
  scheduleTokenRefresh();
};

export const clearAuthTokens = () => {
  clearTimeout(timer);
  writeAuthTokens({ token: null, refreshToken: null });
};

/** Until the server has answered, the session goes on. */
type Refreshed = 'renewed' | 'ended' | 'unanswered';

const refresh = async (refreshToken: string): Promise<Refreshed> => {
  const device_id = getDeviceId();
  if (!device_id) return 'unanswered';
  // The host may have signed out, or in as somebody else, while the server answered. That answer is of no use then.
  const outdated = () => getRefreshToken() !== refreshToken;
  try {
    const answer = await fetch(`${config.SERVER_URL}/auth/refresh`, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json' },
      body: JSON.stringify({ refreshToken, device_id }),
      signal: AbortSignal.timeout(REFRESH_TIMEOUT),
    });
    if (answer.status === 401 || answer.status === 403) {
      await answer.body?.cancel();
      if (!outdated()) {
        console.warn('Refresh token rejected; session ended');
        clearAuthTokens();
      }
      return getAuthToken() ? 'renewed' : 'ended';
    }
    if (!answer.ok) throw new Error(`HTTP ${answer.status}`);
    const text = String(await readCapped(answer, MAX_ANSWER_BYTES));
    const renewed: { token?: string; refreshToken?: string } = JSON.parse(text);
    if (!outdated()) {
      setAuthTokens(renewed.token, renewed.refreshToken);
      console.log('Auth token refreshed');
    }
    return getAuthToken() ? 'renewed' : 'ended';
  } catch (error) {
    console.warn('Token refresh failed (network):', errorMessage(error));
    return 'unanswered';
  }
};

let running: { refreshToken: string; answered: Promise<Refreshed>; patience: Promise<unknown> } | undefined;

const tooLate = (milliseconds: number) => once(AbortSignal.timeout(milliseconds), 'abort');

/** All who ask meanwhile share one request: a refresh token is good for one use. */
export const refreshAuthToken = async (): Promise<Refreshed> => {
  const refreshToken = getRefreshToken();
  if (!refreshToken) return 'ended';
  if (running?.refreshToken !== refreshToken) {
    const answered = refresh(refreshToken).finally(() => {
      if (running?.answered === answered) running = undefined;
    });
    running = { refreshToken, answered, patience: tooLate(PATIENCE) };
  }
  return running.answered;
};

/** A run that ends before the refresh is answered, or before its tokens are stored, would cost the host the session. */
export const sessionSettled = async () => {
  await running?.answered;
  storeTokensAtLast();
};

/**
 * An access token that the account server will take; null when nobody is signed in. On a slow line it is the old one after a
 * moment: whoever sends it and is refused waits for the new one then.
 */
export const ensureFreshToken = async (): Promise<string | null> => {
  const token = getAuthToken();
  if (!token && !getRefreshToken()) return null;
  const renewAt = token && renewalTime(token, ahead);
  if (token && (!renewAt || renewAt >= Date.now())) return token;
  const renewal = refreshAuthToken();
  await Promise.race([renewal, token ? running?.patience : tooLate(LAST_PATIENCE)]);
  return getAuthToken();
};

/**
 * What to send in place of a token that was refused; null when the session has ended. Only the server's word ends it: without an
 * answer to the refresh, this fails as a call without a network does.
 */
export const replaceRefusedToken = async (refused: string): Promise<string | null> => {
  // Another refused call may have renewed it already.
  if (getAuthToken() !== refused) return getAuthToken();
  const refreshed = await Promise.race([refreshAuthToken(), tooLate(LAST_PATIENCE).then(() => 'unanswered')]);
  if (refreshed === 'unanswered') throw new Error(UNREACHABLE);
  return refreshed === 'renewed' ? getAuthToken() : null;
};

/** The refresh timer may have slept through its time together with the laptop. */
export const checkTokenAfterWake = async () => {
  try {
    if (getRefreshToken()) await ensureFreshToken();
  } catch (error) {
    console.warn('Post-wake token check failed:', errorMessage(error));
  }
};

export const signOut = async (): Promise<{ success: true }> => {
  const token = getAuthToken();
  if (token) {
    try {
      const answer = await fetch(`${config.SERVER_URL}/auth/logout`, {
        method: 'POST',
        headers: { Authorization: `Bearer ${token}` },
        signal: AbortSignal.timeout(SIGN_OUT_TIMEOUT),
      });
      await answer.body?.cancel();
    } catch (error) {
      console.warn('Logout revocation failed (continuing):', errorMessage(error));
    }
  }
  clearAuthTokens();
  return { success: true };
};
