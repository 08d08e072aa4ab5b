/** The signed-in call to the account server. */
import { push } from '../shell/index.ts';
import { mainWindow } from '../windows/index.ts';
import { clearAuthTokens, ensureFreshToken, replaceRefusedToken } from './session.ts';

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

/**
 * Sends a request as the signed-in host. A refused one is sent once more with a renewed token, and when there is none to be had,
 * the host is signed out. What the server refuses even then, it refuses this host, who stays signed in. A failure of the network,
 * also on the way to a new token, is the caller's.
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

  const renewed = await replaceRefusedToken(token);
  if (!renewed) {
    clearAuthTokens();
    push(mainWindow(), 'token-expired');
    return response;
  }
  await response.body?.cancel();
  return send(renewed);
};
