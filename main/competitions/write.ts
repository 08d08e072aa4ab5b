import type { Failed } from '../../lib/common/answers.ts';
import { playerIdentityEnabled } from '../account/index.ts';
import { orFailed } from '../venues/index.ts';

/** Does a write of the host, or answers why not. Without Player Passes there are neither competitions nor badges. */
export const write = <Answer>(action: string, work: () => Answer): Answer | Failed =>
  playerIdentityEnabled() ? orFailed(action, work) : { success: false, error: 'Player Passes are turned off' };
