/** A join that the trip to the hosted Player Pass site has interrupted. */
import { isRecord, numberOf, textOf } from '../../shared/storage/read.ts';
import { tabStore } from '../../shared/storage/tab.ts';

const PENDING_JOIN = 'bingoPendingJoin';
const PENDING_JOIN_MS = 120_000;

export interface PendingJoin {
  code: string;
  name: string;
  cards: number;
}

export const keepPendingJoin = (entry: PendingJoin) =>
  tabStore.set(PENDING_JOIN, JSON.stringify({ ...entry, at: Date.now() }));

const parse = (text: string | null): unknown => {
  try {
    return JSON.parse(text ?? '');
  } catch {
    return null;
  }
};

/** Whatever it is, it is taken once. */
export const takePendingJoin = (): PendingJoin | null => {
  const kept = parse(tabStore.get(PENDING_JOIN));
  tabStore.remove(PENDING_JOIN);
  if (!isRecord(kept)) return null;
  const name = textOf(kept.name);
  const young = Date.now() - (numberOf(kept.at) ?? Number.NaN) < PENDING_JOIN_MS;
  return name && young ? { name, code: String(kept.code), cards: Number(kept.cards) } : null;
};
