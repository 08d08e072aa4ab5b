import type { Failed } from '../../lib/common/answers.ts';
import { playerIdentityEnabled } from '../account/index.ts';
import { transaction } from '../database/index.ts';
import { orFailed } from '../venues/index.ts';
import { forgetRanks } from './held-badges.ts';

/**
 * Does a write of the host together with its queueing, or answers why not. Without Player Passes there are neither
 * competitions nor badges.
 */
export const write = <Answer>(action: string, work: () => Answer): Answer | Failed => {
  if (!playerIdentityEnabled()) return { success: false, error: 'Player Passes are turned off' };
  const answer = orFailed(action, () => transaction(work));
  forgetRanks();
  return answer;
};
