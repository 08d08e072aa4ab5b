/** What to send of the queue for the account server, and what its answer means for each item. */
import { type Clock, isExhausted, nextAttemptAt } from './retry-ladder.ts';

/** Every kind of record, in the order in which the server writes a batch: each before those that refer to it. */
export const ENTITIES = [
  'passes',
  'competitions',
  'badges',
  'attendance',
  'wins',
  'consents',
  'player_badges',
] as const;
export type Entity = (typeof ENTITIES)[number];

const RETAIN_DAYS = 30;

/** One record still owed to the server, or one that was sent or given up. */
export interface OutboxItem {
  id: string;
  /** One of `ENTITIES`, as far as this version wrote it. */
  entity: string;
  entity_id: string;
  payload: string;
  created_at: string;
  attempts: number;
  next_attempt_at: string | null;
  last_error: string | null;
  synced_at: string | null;
}

export type SyncBatch = Record<Entity, unknown[]>;

export type ItemOutcome =
  | { id: string; outcome: 'synced'; synced_at: string }
  | { id: string; outcome: 'retry'; attempts: number; next_attempt_at: string }
  | { id: string; outcome: 'failed'; attempts: number; exhausted?: true };

const isEntity = (entity: string): entity is Entity => (ENTITIES as readonly string[]).includes(entity);

const parsed = (payload: string): unknown => {
  try {
    return JSON.parse(payload);
  } catch {
    return undefined;
  }
};

/**
 * What an item takes back: a record that was deleted here, so that nothing but the item still knows of it. Null for every
 * other item.
 */
export const withdrawal = (item: OutboxItem | undefined): object | null => {
  const record = Object(item && parsed(item.payload)) as { voided_at?: unknown; status?: unknown };
  return record.voided_at || record.status === 'deleted' ? record : null;
};

/** One damaged item must not hold up those behind it. */
export const sendableItems = (items: readonly OutboxItem[]): OutboxItem[] =>
  items.filter((item) => isEntity(item.entity) && parsed(item.payload) !== undefined);

export const buildPayload = (items: readonly OutboxItem[]): SyncBatch => {
  const batch = Object.fromEntries(ENTITIES.map((entity) => [entity, [] as unknown[]])) as SyncBatch;
  for (const { entity, payload } of items) {
    const record = parsed(payload);
    if (isEntity(entity) && record) batch[entity].push(record);
  }
  return batch;
};

/**
 * Refusals that say nothing about the records: no sign-in (401, 403), a captive portal or an older server (404), a
 * time-out (408), an account without an organisation (409), too many requests (429).
 */
const TRY_AGAIN = new Set([401, 403, 404, 408, 409, 429]);

const idsIn = (list: unknown): Set<string> =>
  new Set(Array.isArray(list) ? list.map((entry: { id?: unknown } | null) => String(entry?.id)) : []);

type Verdict = ItemOutcome['outcome'];

const verdicts = (status: number | undefined, body: unknown): ((recordId: string) => Verdict) => {
  if (status === undefined || status >= 500 || TRY_AGAIN.has(status)) return () => 'retry';
  const answer = Object(body) as { rejected?: unknown; skipped?: unknown };
  const rejected = idsIn(answer.rejected);
  const taken = status >= 200 && status < 300;
  // A refusal that names its culprits says nothing against the others of the batch.
  if (!taken && !(status === 400 && rejected.size > 0)) return () => 'failed';
  const skipped = idsIn(answer.skipped);
  return (recordId) => {
    if (rejected.has(recordId)) return 'failed';
    return taken && !skipped.has(recordId) ? 'synced' : 'retry';
  };
};

export interface BatchAnswer extends Clock {
  /** The HTTP status; none when no answer arrived. */
  status?: number | undefined;
  /** The answer's JSON, if it was any. */
  body?: unknown;
  items: readonly OutboxItem[];
}

export const classifyResponse = ({ status, body, items, now = new Date(), random }: BatchAnswer): ItemOutcome[] => {
  const verdictOf = verdicts(status, body);
  const moment = now.toISOString();
  return items.map(({ id, entity_id, attempts: before, next_attempt_at }) => {
    const outcome = verdictOf(entity_id);
    if (outcome === 'synced') return { id, outcome, synced_at: moment };
    // The host asked for this try before it was due: it costs the item nothing.
    if (outcome === 'retry' && next_attempt_at && next_attempt_at > moment) {
      return { id, outcome, attempts: before, next_attempt_at };
    }
    const attempts = before + 1;
    if (outcome === 'failed') return { id, outcome, attempts };
    if (isExhausted(attempts)) return { id, outcome: 'failed', attempts, exhausted: true };
    return { id, outcome, attempts, next_attempt_at: nextAttemptAt(attempts, { now, ...(random && { random }) }) };
  });
};

/** Payloads sent before this moment are no longer needed. */
export const compactionCutoff = ({ now = new Date(), retainDays = RETAIN_DAYS } = {}): string => {
  const days = Number.isFinite(retainDays) ? Math.max(0, Math.trunc(retainDays)) : RETAIN_DAYS;
  return new Date(now.getTime() - days * 24 * 60 * 60_000).toISOString();
};
