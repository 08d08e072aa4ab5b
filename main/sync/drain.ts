/** Sends what waits for the account server. */

import { errorMessage } from '../../lib/common/error-message.ts';
import type { DrainSummary } from '../../lib/common/sync/answers.ts';
import { buildPayload, classifyResponse, type OutboxItem, sendableItems } from '../../lib/sync/outbox.ts';
import { fetchWithAuth, playerIdentityEnabled } from '../account/index.ts';
import { config, requireConfig } from '../configuration/index.ts';
import { rows, run } from '../database/index.ts';
import { storeOutcomes } from './outbox.ts';

const MOST_ITEMS = 200;
const BATCH_TIMEOUT_MS = 30_000;

/** An item with its place in the order in which records were first queued. */
type QueuedItem = OutboxItem & { place: number };

/** The oldest items that are due after that place; with `everything`, also those that wait for their next try. */
const selectDueItems = (after: number, everything: boolean): QueuedItem[] =>
  rows(
    `SELECT rowid AS place, * FROM sync_outbox WHERE rowid IN (
       SELECT rowid FROM sync_outbox
       WHERE synced_at IS NULL AND (? OR next_attempt_at IS NULL OR next_attempt_at <= ?) AND rowid > ?
       ORDER BY rowid LIMIT ?
     ) ORDER BY rowid`,
    Number(everything),
    new Date().toISOString(),
    after,
    MOST_ITEMS,
  );

/** Without a status the server gave no answer. */
const sendBatch = async (items: readonly OutboxItem[]): Promise<{ status?: number; body?: unknown }> => {
  try {
    requireConfig(['SERVER_URL'], 'Player sync');
    const response = await fetchWithAuth(`${config.SERVER_URL}/player-sync/batch`, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json' },
      body: JSON.stringify(buildPayload(items)),
      signal: AbortSignal.timeout(BATCH_TIMEOUT_MS),
    });
    const text = await response.text();
    // The sign-in page of a venue's network says 200 as well: what is no JSON is not the server's answer.
    return { status: response.status, body: text.trim() ? JSON.parse(text) : undefined };
  } catch (error) {
    console.warn('Player sync unreachable:', errorMessage(error));
    return {};
  }
};

/** They can never be sent, and would stand in front of the queue for ever. */
const discard = (items: readonly OutboxItem[]) => {
  for (const { id } of items) {
    run(
      `UPDATE sync_outbox SET last_error = 'corrupt payload', attempts = attempts + 1, synced_at = ? WHERE id = ?`,
      new Date().toISOString(),
      id,
    );
  }
};

/**
 * Sends one batch of what is due. With `everything` it goes on through the whole queue, also through what waits for its
 * next try, until the server takes no more.
 */
export const drainQueue = async (reason: string, everything: boolean): Promise<DrainSummary> => {
  const counts = { synced: 0, retry: 0, failed: 0 };
  let tried = 0;
  let discarded = 0;
  let last: QueuedItem | undefined;
  do {
    const due = selectDueItems(last?.place ?? 0, everything);
    last = due.at(-1);
    const items = sendableItems(due);
    discard(due.filter((item) => !items.includes(item as OutboxItem)));
    discarded += due.length - items.length;
    if (items.length === 0) continue;

    const answer = await sendBatch(items);
    const outcomes = classifyResponse({ ...answer, items });
    storeOutcomes(items, outcomes, answer.status);
    for (const { outcome } of outcomes) counts[outcome] += 1;
    tried += items.length;
    const taken = answer.status !== undefined && answer.status < 300;
    if (!taken && outcomes.every(({ outcome }) => outcome === 'retry')) break;
  } while (everything && last && playerIdentityEnabled());

  const { synced: sent, retry: retried, failed } = counts;
  if (sent || failed) console.log(`Player sync (${reason}): ${sent} sent, ${retried} retrying, ${failed} failed`);
  if (tried) return { sent, retried, failed };
  return discarded ? { sent, discarded } : { sent };
};
