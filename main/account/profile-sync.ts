/** Keeps the local profile and the account server's in step: names edited here go up, everything else comes down. */
import { failureMessage, refusalMessage } from '../../lib/account/failure-message.ts';
import { serverNames } from '../../lib/account/profile-rows.ts';
import type { ProfileSynced, ServerNames, ServerProfile } from '../../lib/common/account/profile.ts';
import { config } from '../configuration/index.ts';
import { handle, push } from '../shell/index.ts';
import { mainWindow } from '../windows/index.ts';
import { fetchWithAuth } from './fetch-with-auth.ts';
import { scheduleMilestoneSend } from './milestones-report.ts';
import { namesToSend, takeServerProfile } from './profile.ts';
import { getAuthToken } from './tokens.ts';

const TIMEOUT = 10_000;
const TIMED_OUT = 'Request timed out';

/** Statuses with which a server refuses what was sent, not who sent it. */
const VALUE_REFUSED = [400, 409, 413, 422];

const readServerProfile = (signal: AbortSignal) => fetchWithAuth(`${config.SERVER_URL}/profiles/me`, { signal });

const serverProfileIn = async (response: Response): Promise<ServerProfile> => {
  if (!response.ok) throw new Error(await refusalMessage(response));
  return (await response.json()) as ServerProfile;
};

const postNames = (names: ServerNames, signal: AbortSignal) =>
  fetchWithAuth(`${config.SERVER_URL}/profiles/update`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify(names),
    signal,
  });

/** Sends edited names; answers the refused ones with the server's words. One refused name does not hold back the others. */
const sendNames = async (names: ServerNames, signal: AbortSignal): Promise<Record<string, string>> => {
  const response = await postNames(names, signal);
  if (response.ok) {
    await response.body?.cancel();
    return {};
  }
  const refusal = await refusalMessage(response);
  if (!VALUE_REFUSED.includes(response.status)) throw new Error(refusal);
  const fields = Object.entries(names);
  if (fields.length === 1) return Object.fromEntries(fields.map(([field]) => [field, refusal]));
  const refused = {};
  for (const [field, value] of fields) Object.assign(refused, await sendNames({ [field]: value }, signal));
  return refused;
};

const TRY_AGAIN_MS = 60_000;
let again: NodeJS.Timeout | undefined;

/** Reads the profile of whoever is signed in, if need be again and again: until then this computer may not know who they are. */
export const readProfile = async () => {
  if (getAuthToken()) await syncLocalProfile();
};

/** `sent` are names that the server has just taken, and may have tidied up. */
const syncLocalProfile = async (sent: ServerNames = {}): Promise<ProfileSynced> => {
  clearTimeout(again);
  const signal = AbortSignal.timeout(TIMEOUT);
  try {
    const response = await readServerProfile(signal);
    if (response.status === 403) {
      const message = (await response.text()) || 'Access forbidden (invalid/expired token)';
      return { success: false, error: 'forbidden', message };
    }
    let profile = await serverProfileIn(response);

    const names = serverNames(namesToSend(profile, sent));
    const fields = Object.keys(names) as (keyof ServerNames)[];
    const refused = fields.length ? await sendNames(names, signal) : {};
    const taken = fields.filter((field) => !(field in refused));
    if (taken.length) profile = await serverProfileIn(await readServerProfile(signal));

    const takenNames = Object.fromEntries(taken.map((field) => [field, names[field]]));
    push(mainWindow(), 'update-footer', takeServerProfile(profile, { ...sent, ...takenNames }));
    scheduleMilestoneSend(2000);
    const refusals = new Set(Object.values(refused));
    return refusals.size ? { success: false, error: [...refusals].join(' ') } : { success: true, profile };
  } catch (error) {
    console.error('Sync profile error:', error);
    again = setTimeout(readProfile, TRY_AGAIN_MS).unref();
    return { success: false, error: signal.aborted ? TIMED_OUT : failureMessage(error) };
  }
};

/** Sends names as the host typed them, then brings the local profile in step, whether the server took them or not. */
const updateServerProfile = async (updates: ServerNames): Promise<{ error?: string }> => {
  const signal = AbortSignal.timeout(TIMEOUT);
  try {
    const response = await postNames(updates, signal);
    if (VALUE_REFUSED.includes(response.status)) {
      const refusal = await refusalMessage(response);
      await syncLocalProfile();
      throw new Error(refusal);
    }
    if (!response.ok) throw new Error(await refusalMessage(response));
    const answer = (await response.json()) as object;
    await syncLocalProfile(updates);
    return answer;
  } catch (error) {
    console.error('Update server profile error:', error);
    return { error: signal.aborted ? TIMED_OUT : failureMessage(error) };
  }
};

export const registerProfileSync = () => {
  handle('sync-local-profile', async () => {
    const answer = await syncLocalProfile();
    // Refused although signed in, the host stays signed in.
    if (answer.error === 'forbidden' && !getAuthToken())
      push(mainWindow(), 'token-forbidden', { message: answer.message });
    return answer;
  });
  handle('update-server-profile', (_caller, { updates }) => updateServerProfile(updates));
  handle('get-server-profile', async (_caller, token) => {
    if (!token || typeof token !== 'string') return { error: 'Authentication token required. Please log in.' };
    const answer = await syncLocalProfile();
    return answer.success ? answer.profile : { error: answer.error, message: answer.message };
  });
};
