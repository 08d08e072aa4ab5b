import { failureMessage, refusalMessage } from '../../lib/account/failure-message.ts';
import { fetchWithAuth, getAuthToken } from '../account/index.ts';
import { config, requireConfig } from '../configuration/index.ts';

const TIMEOUT_MS = 10_000;

/**
 * Reads what the account server knows from all computers of the business. It never fails: what this computer has itself is
 * always there to be shown. A solo host has no other computer to hear of.
 */
export const askBusiness = async (
  path: string,
  what: string,
): Promise<{ body: Readonly<Record<string, unknown>> } | { soloOperator: true } | { error: string }> => {
  if (!getAuthToken()) return { error: 'Not signed in' };
  const signal = AbortSignal.timeout(TIMEOUT_MS);
  try {
    requireConfig(['SERVER_URL'], 'Player sync');
    const response = await fetchWithAuth(`${config.SERVER_URL}/player-sync/${path}`, { signal });
    if (response.ok) return { body: Object(await response.json()) };
    const refusal = await refusalMessage(response);
    if (response.status === 409) return { soloOperator: true };
    throw new Error(refusal);
  } catch (error) {
    if (signal.aborted) return { error: 'Request timed out' };
    const message = failureMessage(error);
    console.warn(`${what} unavailable:`, message);
    return { error: message };
  }
};
