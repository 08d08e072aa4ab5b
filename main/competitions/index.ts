export { competitionWith, queueBadge, queueCompetition, queuePlayerBadge } from './outgoing.ts';
