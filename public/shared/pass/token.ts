/** What the hosted Player Pass site sends a player back with: a token that is good once, or word that it knows none. */
import type { PassClaimed } from '../../../lib/common/claims/answers.ts';
import { changeQuery } from '../address/query.ts';
import { ask } from '../ask.ts';
import { knownDeviceId } from '../storage/device.ts';

const arrived = new URLSearchParams(location.search);

/** Asked while the page loads: the address is tidied right after. */
export const cameFromSignIn = Boolean(arrived.get('pt') || arrived.get('nopass'));

/** The token, gone from the address: no step back leads to one that is spent. */
export const takeToken = (): string | null => {
  if (arrived.has('pt')) changeQuery((query) => query.delete('pt'), true);
  return arrived.get('pt') || null;
};

export type Redeemed = { code: string; name: string } | { refusal: string | undefined };

/** Rejects when the host does not answer. */
export const redeem = async (token: string, deviceId = knownDeviceId()): Promise<Redeemed> => {
  const { ok, body } = await ask<PassClaimed>('/api/claim/link', { token, deviceId });
  return ok && body.success && body.code
    ? { code: body.code, name: body.displayName ?? '' }
    : { refusal: body.message };
};
