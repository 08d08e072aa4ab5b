/** What the host's check-off of a game changes in its records: everybody ticked has played, nobody else has. */
import { MAX_CARDS } from '../common/players/who-played.ts';

const rounded = (value: unknown): number => {
  const number = Math.round(Number(value));
  return Number.isFinite(number) ? number : 0;
};

/** A number of cards from 1 up. It is only ever that of somebody who played, so one that cannot be read is the fallback. */
export const normaliseCards = (value: unknown, fallback: unknown = 1): number => {
  const cards = rounded(Number.isFinite(Number(value)) ? value : fallback);
  return Math.min(Math.max(cards, 1), MAX_CARDS);
};

export interface StoredAttendance {
  id: string;
  pass_id: string;
  cards_played: number;
  voided_at: string | null;
}

export interface CheckOffEntry {
  passId: string;
  cardsPlayed?: unknown;
}

export interface CheckOffPlan {
  inserts: { passId: string; cardsPlayed: number }[];
  updates: { record: StoredAttendance; cardsPlayed: number }[];
  voids: StoredAttendance[];
}

/** Compares the ticked players with the records that there are. Of two for one player, the live one counts. */
export const reconcile = (
  stored: readonly StoredAttendance[],
  entries: readonly CheckOffEntry[],
  defaultCards: number,
): CheckOffPlan => {
  const records = new Map<string, StoredAttendance>();
  for (const record of stored) {
    const known = records.get(record.pass_id);
    if (!known || (known.voided_at && !record.voided_at)) records.set(record.pass_id, record);
  }
  const ticked = new Map(entries.map(({ passId, cardsPlayed }) => [passId, normaliseCards(cardsPlayed, defaultCards)]));

  const plan: CheckOffPlan = { inserts: [], updates: [], voids: [] };
  for (const [passId, cardsPlayed] of ticked) {
    const record = records.get(passId);
    if (!record) plan.inserts.push({ passId, cardsPlayed });
    else if (record.voided_at || record.cards_played !== cardsPlayed) plan.updates.push({ record, cardsPlayed });
  }
  for (const [passId, record] of records) {
    if (!ticked.has(passId) && !record.voided_at) plan.voids.push(record);
  }
  return plan;
};

/** Most paper players have no Pass: the host's count of heads is only ever raised to those who are named. */
export const paperHeadcount = (counted: unknown, named: number): number => Math.max(rounded(counted), named);
