/**
 * Carries the queue to the account server: every ten minutes, when it starts, after every game and when the host says so.
 * One thing at a time; nothing that is played ever waits for it.
 */
import { errorMessage } from '../../lib/common/error-message.ts';
import type { DrainSummary, OrgPlayersAnswer, OutboxStatus } from '../../lib/common/sync/answers.ts';
import { getAuthToken, playerIdentityEnabled } from '../account/index.ts';
import { row } from '../database/index.ts';
import { on } from '../events.ts';
import { handle } from '../shell/index.ts';
import { askBusiness } from './ask-business.ts';
import { backfillSyncOutbox } from './backfill.ts';
import { compactSyncOutbox } from './compact.ts';
import { drainQueue } from './drain.ts';
import { givenUpItems } from './unsent.ts';

const SYNC_INTERVAL_MS = 600_000;

let syncTimer: NodeJS.Timeout | undefined;
let running: Promise<unknown> | null = null;

/** Runs `work` as the one thing that is done with the queue. It never throws. */
const alone = <Answer>(work: () => Promise<Answer>): Promise<Answer | { error: string }> => {
  const done = work()
    .catch((error) => {
      console.error('Player sync drain error:', error);
      return { error: errorMessage(error) };
    })
    .finally(() => {
      running = null;
    });
  running = done;
  return done;
};

const drain = async (reason: string, { everything = false } = {}): Promise<DrainSummary> => {
  if (!playerIdentityEnabled()) return { skipped: 'disabled' };
  return getAuthToken() ? drainQueue(reason, everything) : { skipped: 'signed-out' };
};

/** Sends a batch of what is due. */
export const drainSyncOutbox = async (reason: 'timer' | 'game-end' | 'standings'): Promise<DrainSummary> =>
  running ? { skipped: 'already-running' } : alone(() => drain(reason));

/** Sends everything there is to send. What is missing on the server was most likely never queued, so that comes first. */
const syncNow = async (): Promise<DrainSummary> => {
  if (running) return { skipped: 'already-running' };
  return alone(async () => {
    await backfillSyncOutbox();
    return drain('manual', { everything: true });
  });
};

const startWork: (() => void)[] = [];

/** Adds to what is done at every start of the sync, after the backfill and before anything is sent. */
export const beforeFirstDrain = (work: () => void) => {
  startWork.push(work);
};

const begin = async () => {
  while (running) await running;
  await alone(async () => {
    await backfillSyncOutbox();
    for (const work of startWork) work();
    await compactSyncOutbox();
    return drain('startup');
  });
};

export const startSyncLoop = () => {
  if (syncTimer) return;
  syncTimer = setInterval(() => drainSyncOutbox('timer'), SYNC_INTERVAL_MS).unref();
  begin();
};

/** What is under way runs to its end, and what waits goes on waiting. */
export const stopSyncLoop = () => {
  clearInterval(syncTimer);
  syncTimer = undefined;
};

const syncStatus = (): OutboxStatus => {
  if (!playerIdentityEnabled()) return { enabled: false };
  const counts = row<{ pending: number; lastSynced: string | null }>(
    `SELECT count(*) FILTER (WHERE synced_at IS NULL) AS pending,
       max(synced_at) FILTER (WHERE last_error IS NULL) AS lastSynced FROM sync_outbox`,
  );
  return {
    enabled: true,
    pending: counts?.pending ?? 0,
    failed: givenUpItems().length,
    lastSynced: counts?.lastSynced ?? null,
    draining: running !== null,
  };
};

const orgPlayers = async (): Promise<OrgPlayersAnswer> => {
  if (!playerIdentityEnabled()) return { enabled: false };
  const answer = await askBusiness('players', 'Org player list');
  if ('error' in answer) return { enabled: true, ...answer };
  if ('soloOperator' in answer) return { enabled: true, players: [], ...answer };
  const { players } = answer.body;
  return { enabled: true, players: Array.isArray(players) ? players : [] };
};

/** From now on the sync runs while Player Passes are on; the run starts it when they already are. */
export const registerSync = () => {
  handle('sync-players-now', syncNow);
  handle('get-sync-status', syncStatus);
  handle('get-org-players', orgPlayers);
  on('player-passes-switched', (enabled) => (enabled ? startSyncLoop() : stopSyncLoop()));
};
