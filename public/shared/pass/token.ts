/** What the hosted Player Pass site sends a player back with: a token that is good once, or word that it knows none. */
import { changeQuery } from '../address/query.ts';
import { isRecord, textOf } from '../storage/read.ts';
import { storage } from '../storage/store.ts';

const arrived = new URLSearchParams(location.search);

/** Asked while the page loads: the address is tidied right after. */
export const cameFromSignIn = Boolean(arrived.get('pt') || arrived.get('nopass'));

/** The token, gone from the address: no step back leads to one that is spent. */
export const takeToken = (): string | null => {
  if (arrived.has('pt')) changeQuery((query) => query.delete('pt'), true);
  return arrived.get('pt') || null;
};

export type Redeemed = { code: string; name: string } | { refusal: string | null };

/** Rejects when the host does not answer. */
export const redeem = async (token: string, deviceId = storage.get('bingoDeviceId')): Promise<Redeemed> => {
  const answer = await fetch('/api/claim/link', {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify({ token, deviceId }),
  });
  const pass: unknown = await answer.json();
  if (!isRecord(pass)) return { refusal: null };
  const code = answer.ok && pass.success === true && textOf(pass.code);
  return code ? { code, name: textOf(pass.displayName) ?? '' } : { refusal: textOf(pass.message) };
};
