import { handle } from '../shell/channels.ts';
import { playerIdentityEnabled } from './host.ts';

export { consentBusinessName, currentOrgId, playerIdentityEnabled } from './host.ts';
export { queueSync, storeOutcomes } from './outbox.ts';
export {
  competitionWith,
  queueBadge,
  queueCompetition,
  queuePass,
  queuePlayerBadge,
  withPassCode,
} from './queue-records.ts';

export const registerPlayers = () => {
  handle('get-player-identity-enabled', playerIdentityEnabled);
};
