import type { Entity } from '../../lib/sync/outbox.ts';

/** One kind of record, as the room that writes it tells the queue of it. */
export interface RecordKind {
  entity: Entity;
  /** Selects every record that the account server should have, by the id it is queued under. */
  ids: string;
  /** What travels of these, as the room queues it at each change, or its JSON. One that is gone is left out. */
  payloads: (ids: readonly string[]) => readonly (readonly [id: string, payload: object | string])[];
}

export const recordKinds: RecordKind[] = [];

/** From now on the sync finds the records of these kinds that were never queued. */
export const registerRecordKinds = (...kinds: RecordKind[]) => {
  recordKinds.push(...kinds);
};
