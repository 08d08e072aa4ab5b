import { errorMessage } from '../../lib/common/error-message.ts';
import { ENTITIES, type Entity, withdrawal } from '../../lib/sync/outbox.ts';
import { playerIdentityEnabled } from '../account/index.ts';
import { rows } from '../database/index.ts';
import { inShortTransactions } from './in-short-transactions.ts';
import { storeItem } from './outbox.ts';
import { type RecordKind, recordKinds } from './record-kinds.ts';
import { givenUpItems } from './unsent.ts';

/** Records that were never queued, or never with success: written before there was a queue, or brought by an import. */
const neverSent = ({ entity, ids }: RecordKind): string[] =>
  rows<{ id: string }>(
    `SELECT id FROM (${ids}) EXCEPT
     SELECT entity_id FROM sync_outbox WHERE entity = ? AND (synced_at IS NULL OR last_error IS NULL)`,
    entity,
  ).map(({ id }) => id);

/**
 * Queues everything that the server should know and was never told, or did not take. A laptop that is shut between weekly
 * gigs gives up sending after a day; this is the way back.
 */
export const backfillSyncOutbox = async (): Promise<{ queued: number } | { skipped: 'disabled' }> => {
  if (!playerIdentityEnabled()) return { skipped: 'disabled' };
  let queued = 0;
  try {
    const givenUp = givenUpItems();
    // Of a record that was deleted nothing else is left; one that is still there takes its place in a moment.
    for (const item of givenUp) {
      const payload = withdrawal(item);
      if (payload) queued += storeItem(item.entity as Entity, item.entity_id, payload);
    }
    for (const kind of recordKinds.toSorted((a, b) => ENTITIES.indexOf(a.entity) - ENTITIES.indexOf(b.entity))) {
      const again = givenUp.filter(({ entity }) => entity === kind.entity).map(({ entity_id }) => entity_id);
      const store = (ids: readonly string[]) => {
        queued += kind.store(ids);
      };
      await inShortTransactions([...new Set([...neverSent(kind), ...again])], store, playerIdentityEnabled);
    }
  } catch (error) {
    console.error('Sync backfill error:', errorMessage(error));
  }
  if (queued) console.log(`Player sync backfill queued ${queued} row(s) never sent`);
  return { queued };
};
