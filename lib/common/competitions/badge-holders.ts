/** Who has earned a badge. A milestone is kept for ever and so is stored once earned; a place among the best never is. */
import { PATTERN_TYPES } from '../game/patterns.ts';
import { addDays } from '../venues/gig-date.ts';
import {
  type AttendanceFact,
  byText,
  cardsOf,
  type Facts,
  type Period,
  type Scope,
  type ScoredCompetition,
  standings,
  type WinFact,
  withinScope,
  withinWindow,
} from './scoring.ts';

export const BADGE_METRICS = ['games_played', 'cards_played', 'wins', 'points'] as const;
export type BadgeMetric = (typeof BADGE_METRICS)[number];

/** Every pattern that is no full house. */
export const LINE_PATTERNS = PATTERN_TYPES.filter((pattern) => pattern !== 'full');

/** What of a badge decides who has it. */
export interface BadgeRule extends Scope {
  readonly metric: string;
  /** For wins: null for any, 'full', 'line', or one pattern. */
  readonly pattern_filter: string | null;
  /** 'threshold' for a milestone, 'rank' for the best so many. */
  readonly rule_type: string;
  readonly threshold: number | null;
  readonly rank_limit: number | null;
  readonly window_kind: string;
  readonly window_days: number | null;
}

export interface BadgeFacts extends Facts {
  /** The calendar date that a number of days counts back from. */
  readonly today: string;
  /** The one that the badge names, while there is one. */
  readonly competition?: ScoredCompetition | null;
}

export interface Qualifiers {
  kind: 'threshold' | 'rank';
  passIds: string[];
  totals: Map<string, number>;
}

export const matchesPatternFilter = ({ pattern_type }: WinFact, filter: string | null): boolean => {
  if (!filter) return true;
  if (filter === 'line') return (LINE_PATTERNS as readonly (string | null)[]).includes(pattern_type);
  return pattern_type === filter;
};

const atLeastOne = (value: number | null): number => Math.max(1, Number(value) || 1);

/** The first and the last night that count for the badge. Today is the last of a number of days. */
export const badgeWindow = (
  { window_kind, window_days }: Pick<BadgeRule, 'window_kind' | 'window_days'>,
  { today, competition }: { today?: string; competition?: Period | null | undefined },
): { from: string | null; to: string | null } => {
  if (window_kind === 'rolling_days' && today) return { from: addDays(today, 1 - atLeastOne(window_days)), to: today };
  if (window_kind === 'competition' && competition) return { from: competition.starts_on, to: competition.ends_on };
  return { from: null, to: null };
};

/** What each player has of what the badge counts. */
export const badgeTotals = (badge: BadgeRule, facts: BadgeFacts): Map<string, number> => {
  const { today, competition } = facts;
  const { from, to } = badgeWindow(badge, { today, competition: competition?.competition });
  const window = { starts_on: from, ends_on: to };
  const counts = (fact: AttendanceFact | WinFact) => withinWindow(fact.gig_date, window) && withinScope(fact, badge);

  if (badge.metric === 'points') {
    if (!competition) return new Map();
    // The badge's venue counts in place of the competition's.
    const { scope, venue_id } = badge;
    const table = standings({
      ...competition,
      competition: { ...competition.competition, scope, venue_id },
      attendance: facts.attendance.filter(counts),
      wins: facts.wins.filter(counts),
    });
    return new Map(table.map(({ pass_id, points }) => [pass_id, points]));
  }

  const totals = new Map<string, number>();
  const add = (player: string | null, amount: number) => {
    if (player) totals.set(player, (totals.get(player) ?? 0) + amount);
  };
  if (badge.metric === 'wins') {
    for (const win of facts.wins)
      if (counts(win) && matchesPatternFilter(win, badge.pattern_filter)) add(win.pass_id, 1);
  } else {
    const worth = badge.metric === 'cards_played' ? cardsOf : () => 1;
    for (const attendance of facts.attendance) if (counts(attendance)) add(attendance.pass_id, worth(attendance));
  }
  return totals;
};

/** Everybody who has the badge now: of a milestone whoever has reached it, of a rank the best, who may lose it again. */
export const badgeQualifiers = (badge: BadgeRule, facts: BadgeFacts): Qualifiers => {
  const totals = badgeTotals(badge, facts);
  const scored = [...totals].filter(([, total]) => total > 0);
  if (badge.rule_type === 'rank') {
    scored.sort(([a, ofA], [b, ofB]) => ofB - ofA || byText(a, b));
    return { kind: 'rank', passIds: scored.slice(0, atLeastOne(badge.rank_limit)).map(([id]) => id), totals };
  }
  // Without a number to reach, everybody who ever played would have it.
  const threshold = Number(badge.threshold);
  const reached = threshold > 0 ? scored.filter(([, total]) => total >= threshold) : [];
  return { kind: 'threshold', passIds: reached.map(([id]) => id), totals };
};
