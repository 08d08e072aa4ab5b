/** What the host may change about a player's hand in the middle of a game. */

export type HandPlan =
  { ok: true; issued: number[]; released: number[]; added: number[] } | { ok: false; error: string };

const numbers = (list: unknown): number[] => (Array.isArray(list) ? list.map(Number) : []);

const refusal = (error: string): HandPlan => ({ ok: false, error });

const tooFew = (free: number) => {
  if (free === 0) return 'There are no unissued cards left in this playlist.';
  return free === 1 ? 'Only 1 unissued card is left.' : `Only ${free} unissued cards are left.`;
};

/** Plans a hand without the cards taken back and with so many of the lowest free ones. */
export const planCardChange = (change: {
  issued: unknown;
  remove?: unknown;
  add?: unknown;
  available: readonly number[];
}): HandPlan => {
  if (!Array.isArray(change.issued)) return refusal('This player holds no cards.');
  const held = numbers(change.issued);
  const released = [...new Set(numbers(change.remove))];
  const foreign = released.find((card) => !held.includes(card));
  if (foreign !== undefined) return refusal(`Card ${foreign} is not one of this player's cards.`);

  const wanted = Number.isInteger(change.add) ? Math.max(Number(change.add), 0) : 0;
  if (released.length === 0 && wanted === 0) return refusal('Nothing to change.');

  const kept = held.filter((card) => !released.includes(card));
  const free = [...new Set(numbers(change.available))].filter((card) => !held.includes(card)).sort((a, b) => a - b);
  if (free.length < wanted) return refusal(tooFew(free.length));

  const added = free.slice(0, wanted);
  const issued = [...kept, ...added];
  if (issued.length === 0) return refusal('A player must keep at least one card. Remove the player instead.');
  return { ok: true, issued, released, added };
};

/** A card that won stays out: the next player would get it complete, and their win would count as the earlier one. */
export const cardsBackToPool = (released: readonly number[], won: ReadonlySet<number>): number[] =>
  released.filter((card) => !won.has(card));

export type AttendancePlan = { action: 'none' } | { action: 'insert' | 'set' | 'void'; cards_played: number };

/** What becomes of a Pass's part in the game when its hand changed. Phone and paper cards count once, by the larger number. */
export const planDigitalAttendance = ({
  existing,
  digitalCards,
  paperCards,
  hasWin,
}: {
  existing: { cards_played: number | null; voided_at: string | null } | null | undefined;
  digitalCards: number;
  paperCards: number;
  hasWin: boolean;
}): AttendancePlan => {
  const cards = Math.max(digitalCards, paperCards);
  if (!existing) return cards > 0 ? { action: 'insert', cards_played: cards } : { action: 'none' };
  if (cards > 0) {
    const asItIs = !existing.voided_at && existing.cards_played === cards;
    return asItIs ? { action: 'none' } : { action: 'set', cards_played: cards };
  }
  // A win with no game played would contradict itself. A revival takes the larger count, so a void one is parked at one.
  return existing.voided_at || hasWin ? { action: 'none' } : { action: 'void', cards_played: 1 };
};
