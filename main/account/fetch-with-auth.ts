/** The signed-in call to the account server. */
import { push } from '../shell/index.ts';
import { mainWindow } from '../windows/index.ts';
import { clearAuthTokens, ensureFreshToken, refreshAuthToken } from './session.ts';
import { getAuthToken } from './tokens.ts';

/** `authFailed` is set when nobody is signed in, and nothing was sent. */
export type AccountResponse = Response & { authFailed?: true };

/** Can be sent twice, so its body must not be a stream. */
export type AccountRequest = Omit<RequestInit, 'body'> & { body?: string | Blob | FormData | URLSearchParams };

const notSignedIn = (): AccountResponse => {
  const message = 'Not logged in';
  return Object.assign(new Response(null, { status: 401 }), {
    authFailed: true as const,
    json: async () => ({ message }),
    text: async () => message,
  });
};

const refused = ({ status }: Response) => status === 401 || status === 403;

/** Ends the session of this token, unless the host has signed in anew since. */
const endSession = (token: string) => {
  const current = getAuthToken();
  if (current && current !== token) return;
  clearAuthTokens();
  push(mainWindow(), 'token-expired');
};

/**
 * Sends a request as the signed-in host. A refused one is sent once more with a renewed token; when that does not help
 * either, the host is signed out. Use it only for calls that may end the session. A failure of the network is the caller's.
 */
export const fetchWithAuth = async (address: string, request: AccountRequest = {}): Promise<AccountResponse> => {
  const send = (token: string) => {
    const headers = new Headers(request.headers);
    headers.set('Authorization', `Bearer ${token}`);
    return fetch(address, { ...request, headers });
  };

  const token = await ensureFreshToken();
  if (!token) {
    push(mainWindow(), 'token-expired');
    return notSignedIn();
  }
  const response = await send(token);
  if (!refused(response)) return response;

  // Another refused call may have renewed the token already.
  const renewed = (getAuthToken() !== token || (await refreshAuthToken())) && getAuthToken();
  if (!renewed) {
    endSession(token);
    return response;
  }
  await response.body?.cancel();
  const second = await send(renewed);
  if (refused(second)) endSession(renewed);
  return second;
};
