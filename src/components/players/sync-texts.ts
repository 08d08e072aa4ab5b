/*
 * Puts the state of the sync into words: a standing line for the screen and a toast for the end of
 * a Sync Now. Both are pure functions of what they are given. The toast combines two sources, the
 * summary of the run and the status read after it, because the summary alone does not say what
 * still waits.
 */
import { counted } from '../../../lib/common/counted.ts';
import { formatDisplayTime } from '../../../lib/common/display-date.ts';
import type { DrainSummary, OutboxStatus } from '../../../lib/common/sync/answers.ts';
import type { ToastOptions } from '../../ui/index.ts';

/**
 * Only the enabled form carries the counts, so callers check `enabled` before they call
 * `syncLine`.
 */
type RunningStatus = Extract<OutboxStatus, { enabled: true }>;

/** How far this computer's records have come, but for those that could not be sent. */
export const syncLine = ({ pending, failed, lastSynced }: RunningStatus): string =>
  [
    pending > 0 && `${counted(pending, 'change')} waiting to sync`,
    pending === 0 && failed === 0 && 'Everything on this machine has reached the server',
    lastSynced && `last synced ${formatDisplayTime(lastSynced)}`,
  ]
    .filter(Boolean)
    .join(' · ');

/** What the host is told of a Sync Now, given how things stand after it. */
export const syncToast = (summary: DrainSummary, status: OutboxStatus | null): ToastOptions => {
  if (summary.skipped === 'signed-out') {
    return {
      title: 'Not signed in',
      description: 'Log in to your Tavelo account, then sync again.',
      variant: 'destructive',
    };
  }
  if (summary.error !== undefined) return { title: 'Sync failed', description: summary.error, variant: 'destructive' };
  // A skipped run has no counts and is taken as 0 sent and 0 failed. "already-running" therefore
  // falls through to what is waiting.
  const { sent = 0, failed = 0 } = summary.skipped ? {} : summary;
  const waiting = status?.enabled ? status.pending : 0;
  // Failures outrank successes: 5 sent and 2 failed is titled "2 could not be sent".
  if (failed > 0) {
    return {
      title: `${failed} could not be sent`,
      description: 'They stay on this machine. Try again later.',
      variant: 'destructive',
    };
  }
  const still = `${counted(waiting, 'change')} still waiting to sync`;
  if (sent > 0) return { title: `${sent} sent to the server`, description: waiting > 0 && `${still}.` };
  if (waiting === 0) return { title: 'Everything is already up to date' };
  // Reached only with nothing sent, nothing failed and at least one change waiting.
  return {
    title: still,
    description:
      status?.enabled && status.draining
        ? 'They are being sent now.'
        : 'The server does not take them at the moment. They stay on this machine and are tried again by themselves.',
  };
};
