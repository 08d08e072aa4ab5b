/** Keeps the host signed in: renews the access token ahead of its end, one request at a time. */
import { once } from 'node:events';
import { renewalDelay, renewalTime } from '../../lib/account/access-token.ts';
import { errorMessage } from '../../lib/common/error-message.ts';
import { config } from '../configuration/index.ts';
import { getDeviceId } from './device-id.ts';
import { getAuthToken, getRefreshToken, writeAuthTokens } from './tokens.ts';

const REFRESH_TIMEOUT = 10_000;
const PATIENCE = 2000;
const SIGN_OUT_TIMEOUT = 5000;

let timer: NodeJS.Timeout | undefined;

/** Arms the timer that renews the stored token when most of its life has passed. */
export const scheduleTokenRefresh = () => {
  clearTimeout(timer);
  const token = getAuthToken();
  const delay = token && renewalDelay(token);
  if (delay) timer = setTimeout(refreshAuthToken, delay).unref();
};

/** Stores what a sign-in or a refresh answered; without a new refresh token the old one stays good. */
export const setAuthTokens = (token: string | undefined, refreshToken: string | undefined) => {
  writeAuthTokens(refreshToken ? { token, refreshToken } : { token });
  scheduleTokenRefresh();
};

export const clearAuthTokens = () => {
  clearTimeout(timer);
  writeAuthTokens({ token: null, refreshToken: null });
};

const refresh = async (): Promise<boolean> => {
  const refreshToken = getRefreshToken();
  const device_id = getDeviceId();
  if (!refreshToken || !device_id) return false;
  // The host may have signed out, or in as somebody else, while the server answered. That answer is of no use then.
  const outdated = () => getRefreshToken() !== refreshToken;
  try {
    const answer = await fetch(`${config.SERVER_URL}/auth/refresh`, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json' },
      body: JSON.stringify({ refreshToken, device_id }),
      signal: AbortSignal.timeout(REFRESH_TIMEOUT),
    });
    if (!answer.ok) {
      await answer.body?.cancel();
      if ((answer.status === 401 || answer.status === 403) && !outdated()) {
        console.warn('Refresh token rejected; session ended');
        clearAuthTokens();
      }
      return false;
    }
    const renewed = (await answer.json()) as { token?: string; refreshToken?: string };
    if (outdated()) return false;
    setAuthTokens(renewed.token, renewed.refreshToken);
    console.log('Auth token refreshed');
    return true;
  } catch (error) {
    console.warn('Token refresh failed (network):', errorMessage(error));
    return false;
  }
};

let refreshing: Promise<boolean> | undefined;
/** Settles when the refresh that runs has taken longer than a host should wait for it. */
let patience: Promise<unknown> | undefined;

/** Whether new tokens were stored. All who ask meanwhile share one request: a refresh token is good for one use. */
export const refreshAuthToken = (): Promise<boolean> => {
  if (!refreshing) {
    patience = once(AbortSignal.timeout(PATIENCE), 'abort');
    refreshing = refresh().finally(() => {
      refreshing = undefined;
    });
  }
  return refreshing;
};

/** A refresh may have spent the stored token already: a run that ends before the answer would cost the host the session. */
export const refreshSettled = async () => {
  await refreshing;
};

/**
 * An access token that the account server will take; null when nobody is signed in. On a network that swallows requests it
 * is the old one after a moment: whoever sends it and is refused waits for the new one then.
 */
export const ensureFreshToken = async (): Promise<string | null> => {
  const token = getAuthToken();
  if (!token && !getRefreshToken()) return null;
  const renewAt = token && renewalTime(token);
  if (token && (!renewAt || renewAt >= Date.now())) return token;
  const renewal = refreshAuthToken();
  await (token ? Promise.race([renewal, patience]) : renewal);
  return getAuthToken();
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
