import { constant } from '../constants.ts';
import { says, type Tie } from '../ties.ts';

/**
 * Milliseconds to minutes: an interval of 300,000 would read as 5.
 */
const SYNC_MINUTES = Number(constant('main/sync/loop.ts', 'SYNC_INTERVAL_MS')) / 60_000;

export const figures: readonly Tie[] = [says`within ${SYNC_MINUTES} minutes`];
