/*
 * Ties the minutes between syncs and the longest message to the constants that the application
 * itself uses.
 */
import { LONGEST_MESSAGE } from '../../../lib/common/sync/broadcast.ts';
import { constant } from '../constants.ts';
import { says, type Tie } from '../ties.ts';

/**
 * An interval of 120,000 milliseconds would read as 2.
 */
const syncEveryMinutes = Number(constant('main/sync/loop.ts', 'SYNC_INTERVAL_MS')) / 60_000;

export const figures: readonly Tie[] = [
  says`Every ${syncEveryMinutes} minutes`,
  says`in up to ${LONGEST_MESSAGE} characters`,
];
