/**
 * What a competition makes of the games that were played. Points are worked out at every look and never stored, so a price
 * or a bonus night that is added later counts for the games before it. The account server scores by the same rules.
 */
import { PATTERN_TYPES } from '../game/patterns.ts';

interface Fact {
  pass_id: string | null;
  /** The night it belongs to, as it was stored; without one it counts nowhere. */
  gig_date: string | null;
  venue_id: string | null;
}

/** A player took part in a game. */
export interface AttendanceFact extends Fact {
  cards_played: number;
}

/** A player won, with however many cards. */
export interface WinFact extends Fact {
  pattern_type: string | null;
}

export interface Facts {
  readonly attendance: readonly AttendanceFact[];
  readonly wins: readonly WinFact[];
}

/** Where something counts: 'all_venues', or one venue. */
export interface Scope {
  readonly scope: string;
  readonly venue_id: string | null;
}

/** The first and the last night that count; null while that side is open. */
export interface Period {
  readonly starts_on: string | null;
  readonly ends_on: string | null;
}

type EventType = 'card_played' | 'pattern_win';

/** What one event is worth. */
export interface Rule {
  event_type: string;
  /** Of a win; null for a card. */
  pattern_type: string | null;
  points: number;
}

/** A bonus night. */
export interface Multiplier {
  on_date: string;
  multiplier: number;
  applies_to?: string | null;
}

export interface Scoring {
  readonly rules: readonly Rule[];
  readonly multipliers: readonly Multiplier[];
}

export interface ScoredCompetition extends Scoring {
  readonly competition: Scope & Period;
}

export interface Standing {
  pass_id: string;
  points: number;
  games_played: number;
  cards_played: number;
  wins: number;
}

const DEFAULT_CARD_POINTS = 1;
const DEFAULT_FULL_POINTS = 5;
const DEFAULT_PATTERN_POINTS = 2;

/** The prices a new competition starts with: one for each pattern, so that the host can tell them apart later. */
export const seedRules = (competition_id: string) => [
  { competition_id, event_type: 'card_played', pattern_type: null, points: DEFAULT_CARD_POINTS },
  ...PATTERN_TYPES.map((pattern_type) => ({
    competition_id,
    event_type: 'pattern_win',
    pattern_type,
    points: pattern_type === 'full' ? DEFAULT_FULL_POINTS : DEFAULT_PATTERN_POINTS,
  })),
];

export const withinWindow = (date: string | null, { starts_on, ends_on }: Period): boolean =>
  !!date && (!starts_on || date >= starts_on) && (!ends_on || date <= ends_on);

export const withinScope = (fact: Pick<Fact, 'venue_id'>, { scope, venue_id }: Scope): boolean =>
  scope === 'all_venues' || (!!venue_id && fact.venue_id === venue_id);

/** Several bonuses on one night multiply. */
export const multiplierFor = (
  multipliers: readonly Multiplier[],
  date: string | null,
  event: 'card_played' | 'wins',
): number => {
  let factor = 1;
  for (const { on_date, multiplier, applies_to } of multipliers) {
    const applies = on_date === date && ['all', event].includes(applies_to ?? 'all');
    if (applies && Number.isFinite(multiplier) && multiplier > 0) factor *= multiplier;
  }
  return factor;
};

export const pointsFor = (rules: readonly Rule[], event: EventType, pattern: string | null = null): number => {
  const rule = rules.find(
    ({ event_type, pattern_type }) => event_type === event && (event === 'card_played' || pattern_type === pattern),
  );
  return Number(rule?.points) || 0;
};

export const cardsOf = ({ cards_played }: AttendanceFact): number => Math.max(0, Number(cards_played) || 0);

/** In the order of text, whatever the host's language. */
export const byText = (a: string, b: string): number => (a < b ? -1 : Number(a > b));

/** Everybody with something to show for, best first; the order of equals is always the same. */
export const standings = ({
  competition,
  rules,
  multipliers,
  attendance,
  wins,
}: ScoredCompetition & Facts): Standing[] => {
  const table = new Map<string, Standing>();
  const standingOf = (pass_id: string): Standing => {
    const known = table.get(pass_id);
    if (known) return known;
    const standing = { pass_id, points: 0, games_played: 0, cards_played: 0, wins: 0 };
    table.set(pass_id, standing);
    return standing;
  };
  const counts = (fact: Fact) => withinScope(fact, competition) && withinWindow(fact.gig_date, competition);

  // A card is a stake, so every card earns; a win is an event, however many cards were held.
  const cardPoints = pointsFor(rules, 'card_played');
  for (const fact of attendance) {
    if (!fact.pass_id || !counts(fact)) continue;
    const standing = standingOf(fact.pass_id);
    const cards = cardsOf(fact);
    standing.games_played += 1;
    standing.cards_played += cards;
    standing.points += cards * cardPoints * multiplierFor(multipliers, fact.gig_date, 'card_played');
  }
  for (const fact of wins) {
    if (!fact.pass_id || !counts(fact)) continue;
    const standing = standingOf(fact.pass_id);
    standing.wins += 1;
    standing.points +=
      pointsFor(rules, 'pattern_win', fact.pattern_type) * multiplierFor(multipliers, fact.gig_date, 'wins');
  }
  return [...table.values()].sort(
    (a, b) => b.points - a.points || b.wins - a.wins || b.cards_played - a.cards_played || byText(a.pass_id, b.pass_id),
  );
};
