/*
 * Asks the account server, in the host's session, for the ticket that a relay game needs, and
 * turns each failure into an error that the host can read.
 */
import { failureMessage, serverWords } from '../../lib/account/failure-message.ts';
import type { RelayTicket } from '../../lib/relay/open-game.ts';
import { fetchWithAuth, getDeviceId } from '../account/index.ts';
import { config } from '../configuration/index.ts';

const TIMEOUT = 15_000;

export const RELAY_UNAVAILABLE_MESSAGE =
  'The game relay is not available right now. Wait a minute and start again. If this keeps happening, tell Tavelo support.';

/** Asks the account server for a ticket. Fails with words for the host. */
export const requestRelayTicket = async (): Promise<Partial<RelayTicket>> => {
  const response = await fetchWithAuth(`${config.SERVER_URL}/relay/ticket`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify({ hostId: getDeviceId() }),
    signal: AbortSignal.timeout(TIMEOUT),
  }).catch((error) => {
    throw new Error(failureMessage(error));
  });
  if (response.status === 401 || response.status === 403) {
    throw new Error('Your session has expired. Log in again and retry.');
  }
  // A body that is not JSON becomes an empty object, and `Object` does the same for null. A caller
  // can read fields from the result but must check that they are there.
  const body = await response.json().catch(() => ({}));
  if (response.ok) return Object(body);
  const words = serverWords(body);
  console.error('Relay ticket refused:', response.status, words ?? '');
  // A 429 with words shows them; a 503 shows the general message, and its words go to the log
  // alone.
  throw new Error(response.status < 500 && words ? words : RELAY_UNAVAILABLE_MESSAGE);
};
