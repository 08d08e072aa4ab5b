import type { Entity } from '../../lib/sync/outbox.ts';

/** One kind of record, as the room that writes it tells the queue of it. */
export interface RecordKind {
  entity: Entity;
  /** Selects every record that the account server should have, by the id it is queued under. */
  ids: string;
  /** Queues these, each in the form in which the room queues its changes, and tells how many still are there. */
  store: (ids: readonly string[]) => number;
}

export const recordKinds: RecordKind[] = [];

/** From now on the sync finds the records of these kinds that were never queued. */
export const registerRecordKinds = (...kinds: RecordKind[]) => {
  recordKinds.push(...kinds);
};
