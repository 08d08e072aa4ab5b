import { once } from 'node:events';
import { errorMessage } from '../../lib/common/error-message.ts';
import {
  type Broadcast,
  type BroadcastAnswer,
  type BroadcastReach,
  type BroadcastRefused,
  LONGEST_MESSAGE,
} from '../../lib/common/sync/broadcast.ts';
import { fetchWithAuth, getAuthToken, playerIdentityEnabled } from '../account/index.ts';
import { config, requireConfig } from '../configuration/index.ts';
import { row } from '../database/index.ts';

/** For the whole call, a renewal of the sign-in included. */
const PUSH_BROADCAST_DEADLINE_MS = 15_000;
const LONGEST_REQUEST_ID = 64;
const TOO_LATE = 'The server did not answer in time';

const venueName = (id: string | null | undefined) =>
  row<{ name: string }>('SELECT name FROM venues WHERE id = ?', id ?? null)?.name ?? null;

/** What the server's answer says. Only a clear yes or no is one: `uncertain` makes the outcome of anything else. */
const judge = async (response: Response, uncertain: (error: string) => BroadcastRefused): Promise<BroadcastAnswer> => {
  const { status } = response;
  const body: unknown = await response.json().catch(() => undefined);
  const answer = Object(body) as Partial<BroadcastReach> & { message?: string; code?: string };
  if (response.ok) {
    const { recipients } = answer;
    if (typeof recipients !== 'number') return uncertain("The server's answer could not be read");
    return { ...answer, success: true, recipients };
  }
  if (status === 404 && body === undefined) {
    const error = 'Notifications are not available on the server yet.';
    return { success: false, code: 'server-too-old', error };
  }
  const error = answer.message ?? `Server error (${status})`;
  if (status >= 500) return uncertain(error);
  return { success: false, code: answer.code ?? null, error, resetsAt: answer.resetsAt ?? null };
};

/**
 * Sends a notification to the players of the business, or asks whom it would reach. The server acts before it answers, so a
 * call that breaks off on the way may have done its work: the same `requestId` then finds out without sending twice.
 */
export const pushBroadcast = async ({ preview, venueId, body, requestId }: Broadcast): Promise<BroadcastAnswer> => {
  const isPreview = preview === true;
  const uncertain = (error: string): BroadcastRefused =>
    isPreview ? { success: false, error } : { success: false, uncertain: true, error };
  const signal = AbortSignal.timeout(PUSH_BROADCAST_DEADLINE_MS);
  let underWay = false;

  const attempt = async (): Promise<BroadcastAnswer> => {
    try {
      if (!playerIdentityEnabled()) return { success: false, error: 'Player Passes are turned off' };
      if (!getAuthToken()) return { success: false, error: 'Sign in to send notifications' };
      requireConfig(['SERVER_URL'], 'Notifications');
      const request = {
        preview: isPreview,
        venueId: venueId || null,
        venueName: venueName(venueId),
        body: String(body ?? '').slice(0, LONGEST_MESSAGE),
        requestId: requestId?.slice(0, LONGEST_REQUEST_ID) ?? null,
      };
      underWay = true;
      const response = await fetchWithAuth(`${config.SERVER_URL}/player-sync/push-broadcast`, {
        method: 'POST',
        headers: { 'Content-Type': 'application/json' },
        body: JSON.stringify(request),
        signal,
      });
      return await judge(response, uncertain);
    } catch (error) {
      console.error('Push broadcast error:', errorMessage(error));
      if (!underWay) return { success: false, error: errorMessage(error) };
      return uncertain(signal.aborted ? TOO_LATE : errorMessage(error));
    }
  };
  return Promise.race([attempt(), once(signal, 'abort').then(() => uncertain(TOO_LATE))]);
};
