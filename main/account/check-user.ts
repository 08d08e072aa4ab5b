/*
 * Answers whether an email belongs to an account, through one handler. A blank email is turned
 * away before any request; otherwise the server is asked, with a token when one can be had.
 * Replies and failures all pass through the same small record of exists, device_id and error.
 */
import { failureMessage, serverWords } from '../../lib/account/failure-message.ts';
import type { UserCheck } from '../../lib/common/account/profile.ts';
import { config } from '../configuration/index.ts';
import { handle, push } from '../shell/index.ts';
import { mainWindow } from '../windows/index.ts';
import { getDeviceId } from './device-id.ts';
import { ensureFreshToken } from './session.ts';
import { getAuthToken } from './tokens.ts';

const TIMEOUT = 15_000;

/** Asks whether an account exists. A signed-in host's does, whatever the server says just now. */
const checkUser = async (email: string, deviceId = getDeviceId()): Promise<UserCheck> => {
  const answer = (exists: boolean, error: string | null = null) => ({ exists, device_id: deviceId, error });
  if (!email?.trim()) return answer(false, 'Missing email');
  try {
    const token = await ensureFreshToken();
    const query = new URLSearchParams({ email: email.trim(), device_id: deviceId ?? '' });
    const response = await fetch(`${config.SERVER_URL}/auth/check-user?${query}`, {
      headers: token ? { Authorization: `Bearer ${token}` } : {},
      signal: AbortSignal.timeout(TIMEOUT),
    });
    const received = (await response.json().catch(() => ({}))) as { exists?: unknown };
    if (response.ok) return answer(!!received.exists);
    // Unlike fetchWithAuth, this neither renews the token nor signs the host out. A 401 with a
    // token gives exists true; a 401 without one falls through to the error below.
    if (token && (response.status === 401 || response.status === 403)) return answer(true);
    return answer(false, serverWords(received) ?? `HTTP ${response.status}`);
  } catch (error) {
    const message = failureMessage(error);
    console.error('Check user exists error:', error);
    push(mainWindow(), 'log-error', { message: `Check user failed: ${message}` });
    // The stored token is asked for here because ensureFreshToken may itself have thrown, before
    // there was a token to look at.
    return getAuthToken() ? answer(true) : answer(false, message);
  }
};

export const registerCheckUser = () => {
  handle('check-user-exists', (_caller, email, deviceId) => checkUser(email, deviceId));
};
