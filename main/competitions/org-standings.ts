import type { OrgStandings } from '../../lib/common/competitions/answers.ts';
import { playerIdentityEnabled } from '../account/index.ts';
import { askBusiness, drainSyncOutbox, unsentPayload } from '../sync/index.ts';

/** The table over all computers of the business, as the account server works it out by the same rules. */
export const orgStandings = async (id: string): Promise<OrgStandings> => {
  if (!playerIdentityEnabled()) return { enabled: false };
  // The host may have just changed a price, or ended a game: that counts as well.
  await drainSyncOutbox('standings');
  const answer = await askBusiness(`competitions/${encodeURIComponent(id)}/standings`, 'Org standings');
  if ('error' in answer) return { enabled: true, ...answer };
  if ('soloOperator' in answer) return { enabled: true, standings: [], ...answer };
  const { standings, unsynced } = answer.body;
  // By prices that the server does not know yet its table would be another one than the host has made.
  if (unsynced || unsentPayload('competitions', id)) return { enabled: true, standings: [], unsynced: true };
  return { enabled: true, standings: Array.isArray(standings) ? standings : [], unsynced: false };
};
