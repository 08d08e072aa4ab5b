/** A player comes back from the hosted Pass site, with a token that the account server exchanges for their Pass. */
import { once } from 'node:events';
import { serverWords } from '../../lib/account/failure-message.ts';
import type { PassClaimed } from '../../lib/common/claims/answers.ts';
import { errorMessage } from '../../lib/common/error-message.ts';
import { Refusal } from '../../lib/http/refusal.ts';
import { deviceIdOf } from '../../lib/players/device-id.ts';
import { normalisePlayerCode } from '../../lib/players/player-code.ts';
import { ensureFreshToken, getAuthToken, sessionSettled } from '../account/index.ts';
import { config } from '../configuration/index.ts';
import { adoptServerPass } from '../participation/index.ts';

/** Less than the relay waits for an answer of ours. */
const ANSWERED_WITHIN_MS = 8000;

/**
 * Asks as the host, but not as their other calls do: any phone can send a made-up token, and an answer of 401 to that must not
 * end the host's session.
 */
const redeem = async (token: string, hostToken: string, signal: AbortSignal) => {
  const response = await fetch(`${config.SERVER_URL}/pass/link/redeem`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json', Authorization: `Bearer ${hostToken}` },
    body: JSON.stringify({ token }),
    signal,
  });
  const isRefused = response.status === 401 || response.status === 403;
  return { isRefused, ok: response.ok, body: Object(await response.json().catch(() => null)) };
};

const signedOut = () => {
  console.error('Pass link redeem: operator session expired');
  return new Refusal(503, 'The host needs to sign in again before this can work. Ask them for help.');
};

const exchange = async (token: string) => {
  const signal = AbortSignal.timeout(ANSWERED_WITHIN_MS);
  const hostToken = await ensureFreshToken();
  if (!hostToken) throw signedOut();
  let answer = await redeem(token, hostToken, signal);
  if (answer.isRefused) {
    // On a slow line the old token was sent while a new one was on its way.
    await Promise.race([sessionSettled(), once(signal, 'abort')]);
    const renewed = getAuthToken();
    if (!renewed || renewed === hostToken) throw signedOut();
    answer = await redeem(token, renewed, signal);
  }
  const { isRefused, ok, body } = answer;
  if (isRefused) throw signedOut();
  if (!ok) throw new Refusal(404, serverWords(body) ?? 'That sign-in link has expired. Scan the code again.');
  const code = normalisePlayerCode(body.code);
  if (code) return { code, displayName: body.displayName };
  console.error('Pass link redeem: server returned no code');
  throw new Refusal(502, 'Something went wrong. Ask the host for help.');
};

export const redeemPassLink = async (body: Record<string, unknown>): Promise<PassClaimed> => {
  const token = typeof body.token === 'string' ? body.token.trim() : '';
  if (!token) throw new Refusal(400, 'That sign-in link was incomplete.');
  try {
    const { code, displayName } = adoptServerPass({ ...(await exchange(token)), deviceId: deviceIdOf(body.deviceId) });
    return { success: true, code, displayName };
  } catch (error) {
    if (error instanceof Refusal) throw error;
    console.error('Pass link error:', errorMessage(error));
    throw new Refusal(503, 'Could not reach the Player Pass service. You can still create a Pass here.');
  }
};
