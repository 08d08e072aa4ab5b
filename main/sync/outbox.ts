/**
 * What this computer owes the account server. Records are written first and queued afterwards, each as a snapshot with
 * at most one waiting item, so that neither the server nor the network ever holds up a game. There is no removal: a record
 * that goes is queued with its stamp.
 */
import { randomUUID } from 'node:crypto';
import { errorMessage } from '../../lib/common/error-message.ts';
import type { Entity, ItemOutcome, OutboxItem } from '../../lib/sync/outbox.ts';
import { playerIdentityEnabled } from '../account/index.ts';
import { run, type SQLInputValue, transaction } from '../database/index.ts';

/** For the reading of what is to be queued: no more than the queue itself may it fail the write that it follows. */
export const quietly = (queue: () => void) => {
  try {
    queue();
  } catch (error) {
    console.error('Queue sync error:', errorMessage(error));
  }
};

const INSERT = 'INSERT INTO sync_outbox (id, entity, entity_id, payload, created_at)';
const OVER_WAITING = `ON CONFLICT (entity, entity_id) WHERE synced_at IS NULL
  DO UPDATE SET payload = excluded.payload, attempts = 0, next_attempt_at = NULL, last_error = NULL`;

/** Puts a record's latest state in the place of the one still waiting. */
export const storeItem = (entity: Entity, recordId: string, payload: object): number =>
  run(
    `${INSERT} VALUES (?, ?, ?, ?, ?) ${OVER_WAITING}`,
    randomUUID(),
    entity,
    recordId,
    JSON.stringify(payload),
    new Date().toISOString(),
  );

const RANDOM_UUID = `lower(hex(randomblob(4)) || '-' || hex(randomblob(2)) || '-4' || substr(hex(randomblob(2)), 2)
  || '-' || substr('89AB', 1 + (random() & 3), 1) || substr(hex(randomblob(2)), 2) || '-' || hex(randomblob(6)))`;

/**
 * As `storeItem`, for the tens of thousands of records of a long history: they go from table to table without passing through
 * the core. The statement selects each `id` and its `payload`, the JSON.
 */
export const storeSelected = (entity: Entity, selection: string, ...values: SQLInputValue[]): number =>
  run(
    `WITH record AS (${selection})
     ${INSERT} SELECT ${RANDOM_UUID}, ?, id, payload, ? FROM record WHERE true ${OVER_WAITING}`,
    ...values,
    entity,
    new Date().toISOString(),
  );

/** Queues a record after its write. A failure costs the copy, never the caller's record. */
export const queueSync = (
  entity: Entity,
  recordId: string,
  payload: object | null,
  /** Also with Player Passes switched off: only to take back what was sent before. */
  { force = false } = {},
) =>
  quietly(() => {
    if (recordId && payload && (force || playerIdentityEnabled())) storeItem(entity, recordId, payload);
  });

const GAVE_UP = 'gave up after too many attempts';

/**
 * Writes down what became of the items as they travelled. An item whose record changed while the server was answering
 * holds a newer payload by now: it stays as it is and is sent next time.
 */
export const storeOutcomes = (sent: readonly OutboxItem[], outcomes: readonly ItemOutcome[], status?: number) => {
  const payloads = new Map(sent.map(({ id, payload }) => [id, payload]));
  const refusal = status === undefined ? 'unreachable' : `HTTP ${status}`;
  const columns = (outcome: ItemOutcome) => {
    if (outcome.outcome === 'synced') return { synced_at: outcome.synced_at, last_error: null };
    const { attempts } = outcome;
    if (outcome.outcome === 'retry') return { attempts, next_attempt_at: outcome.next_attempt_at, last_error: refusal };
    return { attempts, synced_at: new Date().toISOString(), last_error: outcome.exhausted ? GAVE_UP : refusal };
  };
  transaction(() => {
    for (const outcome of outcomes) {
      const changes = columns(outcome);
      run(
        `UPDATE sync_outbox SET ${Object.keys(changes).map((column) => `${column} = ?`)}
         WHERE id = ? AND payload = ? AND synced_at IS NULL`,
        ...Object.values(changes),
        outcome.id,
        payloads.get(outcome.id) ?? null,
      );
    }
  });
};
