export { queueSync, storeOutcomes } from './outbox.ts';
export {
  competitionWith,
  queueBadge,
  queueCompetition,
  queuePass,
  queuePlayerBadge,
  withPassCode,
} from './queue-records.ts';
