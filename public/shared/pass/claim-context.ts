import type { ClaimContext, ReturnTo } from '../../../lib/common/claims/answers.ts';
import { ask } from '../ask.ts';

/**
 * What the host tells a phone before it knows the player; null while Player Passes are off. `returnTo` is where the hosted
 * sign-in is to send the player. Rejects when the host cannot be reached.
 */
export const askClaimContext = async (returnTo: ReturnTo): Promise<Partial<ClaimContext> | null> => {
  const { ok, body } = await ask<ClaimContext>(`/api/claim/context?return=${returnTo}`);
  return ok ? body : null;
};

/** The same, for those who go on without an answer. */
export const fetchClaimContext = (returnTo: ReturnTo) => askClaimContext(returnTo).catch(() => null);
