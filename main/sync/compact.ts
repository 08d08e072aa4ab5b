import { errorMessage } from '../../lib/common/error-message.ts';
import { compactionCutoff } from '../../lib/sync/outbox.ts';
import { rows, run } from '../database/index.ts';
import { inShortTransactions } from './in-short-transactions.ts';

/**
 * Empties what was sent more than a month ago. The items stay: they are the only sign that their records arrived, and without
 * them every start would send the whole history again.
 */
export const compactSyncOutbox = async () => {
  try {
    const old = rows<{ id: string }>(
      `SELECT id FROM sync_outbox WHERE synced_at < ? AND last_error IS NULL AND payload <> '{}'`,
      compactionCutoff(),
    );
    await inShortTransactions(old, (items) => {
      const ids = JSON.stringify(items.map(({ id }) => id));
      run(`UPDATE sync_outbox SET payload = '{}' WHERE id IN (SELECT value FROM json_each(?))`, ids);
    });
    if (old.length) console.log(`Player sync compacted ${old.length} sent row(s)`);
  } catch (error) {
    console.error('Sync compaction error:', errorMessage(error));
  }
};
