/** What the server has not taken of what was queued. Every item stays in the outbox, so a record's last one tells. */
import type { Entity, OutboxItem } from '../../lib/sync/outbox.ts';
import { row, rows } from '../database/index.ts';

const GIVEN_UP = 'synced_at IS NOT NULL AND last_error IS NOT NULL';

/** The last item of every record whose sending was given up and that was not queued again since. */
export const givenUpItems = (): OutboxItem[] =>
  rows(
    `SELECT * FROM sync_outbox WHERE ${GIVEN_UP} AND rowid IN (
       SELECT max(rowid) FROM sync_outbox
       WHERE (entity, entity_id) IN (SELECT entity, entity_id FROM sync_outbox WHERE ${GIVEN_UP})
       GROUP BY entity, entity_id
     )`,
  );

/**
 * What a record's last item carries while the server has not taken it, for what cannot be read off the record's own row.
 * Null when there is nothing outstanding.
 */
export const unsentPayload = (entity: Entity, recordId: string): Readonly<Record<string, unknown>> | null => {
  const last = (condition: string) =>
    row<{ place: number; payload: string }>(
      `SELECT rowid AS place, payload FROM sync_outbox
       WHERE entity = ? AND entity_id = ? AND ${condition} AND json_valid(payload) ORDER BY rowid DESC`,
      entity,
      recordId,
    );
  const waiting = last('synced_at IS NULL');
  if (waiting) return JSON.parse(waiting.payload);
  const givenUp = last(GIVEN_UP);
  if (!givenUp) return null;
  const sentSince = row(
    'SELECT 1 FROM sync_outbox WHERE rowid > ? AND entity = ? AND entity_id = ?',
    givenUp.place,
    entity,
    recordId,
  );
  return sentSince ? null : JSON.parse(givenUp.payload);
};
