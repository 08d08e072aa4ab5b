import type { OrgStandings } from '../../lib/common/competitions/answers.ts';
import { playerIdentityEnabled } from '../account/index.ts';
import { askBusiness } from '../sync/index.ts';

/** The table over all computers of the business, as the account server works it out by the same rules. */
export const orgStandings = async (id: string): Promise<OrgStandings> => {
  if (!playerIdentityEnabled()) return { enabled: false };
  const answer = await askBusiness(`competitions/${encodeURIComponent(id)}/standings`, 'Org standings');
  if ('error' in answer) return { enabled: true, ...answer };
  if ('soloOperator' in answer) return { enabled: true, standings: [], ...answer };
  const { standings, unsynced } = answer.body;
  return { enabled: true, standings: Array.isArray(standings) ? standings : [], unsynced: !!unsynced };
};
