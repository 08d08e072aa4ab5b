import type { ClaimContext } from '../../../lib/common/players/claim-context.ts';
import { isRecord } from '../storage/read.ts';

/**
 * What the host tells a phone before it knows the player. Nothing comes of it while Player Passes are off. `returnTo` is where
 * the hosted sign-in is to send the player.
 */
export const fetchClaimContext = async (returnTo: string): Promise<ClaimContext | null> => {
  try {
    const answer = await fetch(`/api/claim/context?return=${returnTo}`);
    const context: unknown = answer.ok ? await answer.json() : null;
    return isRecord(context) ? (context as unknown as ClaimContext) : null;
  } catch {
    return null;
  }
};
