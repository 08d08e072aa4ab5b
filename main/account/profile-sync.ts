/** Keeps the local profile and the account server's in step: names edited here go up, everything else comes down. */
import { failureMessage, refusalMessage } from '../../lib/account/failure-message.ts';
import { localEdits, localProfile, withRefusedNames } from '../../lib/account/profile-rows.ts';
import type { ProfileSynced, ServerNames, ServerProfile } from '../../lib/common/account/profile.ts';
import { config } from '../configuration/index.ts';
import { handle, push } from '../shell/index.ts';
import { mainWindow } from '../windows/index.ts';
import { fetchWithAuth } from './fetch-with-auth.ts';
import { scheduleMilestoneSend } from './milestones-report.ts';
import { replaceProfile, storedProfile } from './profile.ts';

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

const syncLocalProfile = async (): Promise<ProfileSynced> => {
  const signal = AbortSignal.timeout(TIMEOUT);
  try {
    const local = storedProfile();
    const response = await readServerProfile(signal);
    if (response.status === 403) {
      const message = (await response.text()) || 'Access forbidden (invalid/expired token)';
      return { success: false, error: 'forbidden', message };
    }
    let profile = await serverProfileIn(response);

    const edits = localEdits(local, profile);
    const edited = Object.keys(edits).length;
    const refused = edited ? await sendNames(edits, signal) : {};
    const refusals = Object.values(refused);
    if (refusals.length < edited) profile = await serverProfileIn(await readServerProfile(signal));

    const fresh = withRefusedNames(localProfile(profile), local, refused);
    replaceProfile(fresh);
    push(mainWindow(), 'update-footer', fresh);
    scheduleMilestoneSend(2000);
    if (refusals.length) throw new Error([...new Set(refusals)].join(' '));
    return { success: true, profile };
  } catch (error) {
    console.error('Sync profile error:', error);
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
    await syncLocalProfile();
    return answer;
  } catch (error) {
    console.error('Update server profile error:', error);
    return { error: signal.aborted ? TIMED_OUT : failureMessage(error) };
  }
};

export const registerProfileSync = () => {
  handle('sync-local-profile', async () => {
    const answer = await syncLocalProfile();
    if (answer.error === 'forbidden') push(mainWindow(), 'token-forbidden', { message: answer.message });
    return answer;
  });
  handle('update-server-profile', (_caller, { updates }) => updateServerProfile(updates));
  handle('get-server-profile', async (_caller, token) => {
    if (!token || typeof token !== 'string') return { error: 'Authentication token required. Please log in.' };
    const answer = await syncLocalProfile();
    return answer.success ? answer.profile : { error: answer.error, message: answer.message };
  });
};
