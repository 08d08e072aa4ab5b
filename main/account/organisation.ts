/*
 * Reads and renames the organisation of the signed-in host at the account server. Both calls go
 * through fetchWithAuth, under a time limit of their own, and turn failures into an error in the
 * answer.
 */
import { failureMessage, refusalMessage, serverWords } from '../../lib/account/failure-message.ts';
import type { Organisation, OrganisationAnswer, OrganisationRenamed } from '../../lib/common/account/profile.ts';
import { config } from '../configuration/index.ts';
import { handle } from '../shell/index.ts';
import { fetchWithAuth } from './fetch-with-auth.ts';

const TIMEOUT = 10_000;
const TIMED_OUT = 'Request timed out';

const address = () => `${config.SERVER_URL}/organisations/me`;

const getOrganisation = async (): Promise<OrganisationAnswer> => {
  // One limit spans the whole call: the wait for a token counts towards it, and a second sending
  // with a renewed token gets no new time.
  const signal = AbortSignal.timeout(TIMEOUT);
  try {
    const response = await fetchWithAuth(address(), { signal });
    // A 404 means that the host has no organisation, which is an answer and not an error.
    if (response.status === 404) {
      await response.body?.cancel();
      return { organisation: null };
    }
    if (!response.ok) throw new Error(await refusalMessage(response));
    return (await response.json()) as { organisation: Organisation | null };
  } catch (error) {
    console.error('Get organisation error:', error);
    return { error: signal.aborted ? TIMED_OUT : failureMessage(error) };
  }
};

const renameOrganisation = async (name: string): Promise<OrganisationRenamed> => {
  const signal = AbortSignal.timeout(TIMEOUT);
  try {
    const response = await fetchWithAuth(address(), {
      method: 'PATCH',
      headers: { 'Content-Type': 'application/json' },
      body: JSON.stringify({ name }),
      signal,
    });
    const answer = (await response.json().catch(() => ({}))) as { organisation: Organisation };
    // The catch above also swallows a time limit that strikes while the body is read. Without this
    // line, a 200 cut off there would be reported as a success with no organisation.
    signal.throwIfAborted();
    // A body that is not JSON was read as an empty record, so an HTML page with status 502 ends as
    // "Server returned 502".
    if (!response.ok) throw new Error(serverWords(answer) ?? `Server returned ${response.status}`);
    return { success: true, organisation: answer.organisation };
  } catch (error) {
    console.error('Rename organisation error:', error);
    return { success: false, error: signal.aborted ? TIMED_OUT : failureMessage(error) };
  }
};

export const registerOrganisation = () => {
  handle('get-organisation', getOrganisation);
  handle('rename-organisation', (_caller, { name }) => renameOrganisation(name));
};
