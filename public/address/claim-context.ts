import type { ClaimContext } from '../../lib/common/players/claim-context.ts';
import { isRecord } from '../storage/read.ts';

/** What the host tells a phone before it joins. Nothing comes of it while Player Passes are off. */
export const fetchClaimContext = async (): Promise<ClaimContext | null> => {
  try {
    const answer = await fetch('/api/claim/context?return=digital');
    const context: unknown = answer.ok ? await answer.json() : null;
    return isRecord(context) ? (context as unknown as ClaimContext) : null;
  } catch {
    return null;
  }
};
