/*
 * Checks who holds a badge by running variations of one base rule against a small fixed set of
 * games and wins. Milestones go through a table of cases, ranks through a helper that varies the
 * limit, and day windows are tested directly at their edges.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { type BadgeFacts, type BadgeRule, badgeQualifiers, badgeWindow } from './badge-holders.ts';
import { seedRules } from './scoring.ts';

/**
 * Fixed, so the rolling windows end on the same date in every run.
 */
const today = '2025-03-10';
/**
 * Unchanged, this asks for two games at any time: a and b have two each, c and d one.
 */
const regular: BadgeRule = {
  scope: 'all_venues',
  venue_id: null,
  metric: 'games_played',
  pattern_filter: null,
  rule_type: 'threshold',
  threshold: 2,
  rank_limit: null,
  window_kind: 'all_time',
  window_days: null,
};

/** Players by their initials: what each did on a date at a venue. */
const facts: BadgeFacts = {
  today,
  attendance: [
    ['a', '2025-03-10', 'crown', 1],
    ['a', '2025-02-09', 'crown', 1],
    ['b', '2025-03-10', 'crown', 1],
    ['b', '2025-02-08', 'anchor', 5],
    ['c', '2025-03-09', 'anchor', 4],
    ['d', '2024-12-31', 'crown', 0],
  ].map(([pass_id, gig_date, venue_id, cards_played]) => ({ pass_id, gig_date, venue_id, cards_played })) as never,
  wins: [
    ['c', 'full'],
    ['c', 'full'],
    ['a', 'full'],
    ['a', 'custom'],
    ['b', 'cross'],
    ['b', null],
  ].map(([pass_id, pattern_type]) => ({ pass_id, pattern_type, gig_date: today, venue_id: 'crown' })) as never,
};
/**
 * Limited to one venue on purpose: a played only at the crown, yet earns points below because the
 * badge's own venues replace the competition's.
 */
const cup = {
  competition: { scope: 'venue', venue_id: 'anchor', starts_on: '2025-03-01', ends_on: null },
  rules: seedRules('cup'),
  multipliers: [],
};

test('a badge counts one thing, in its period, at its venue', () => {
  // Holders are in the order the totals were first filled, not by rank: c leads for wins because
  // its wins are listed first. For points they follow the standings.
  const cases: [changes: Partial<BadgeRule>, holders: string, competition?: typeof cup][] = [
    [{}, 'a b'],
    [{ venue_id: 'crown', scope: 'venue' }, 'a'],
    [{ window_kind: 'rolling_days', window_days: 30 }, 'a'],
    [{ window_kind: 'rolling_days', window_days: 31 }, 'a b'],
    [{ window_kind: 'rolling_days', window_days: null, threshold: 1 }, 'a b'],
    [{ metric: 'cards_played', threshold: 4 }, 'b c'],
    [{ metric: 'wins' }, 'c a b'],
    [{ metric: 'wins', pattern_filter: 'full' }, 'c'],
    [{ metric: 'wins', pattern_filter: 'line', threshold: 1 }, 'a b'],
    [{ metric: 'wins', pattern_filter: 'cross', threshold: 1 }, 'b'],
    [{ threshold: 0 }, ''],
    [{ threshold: null }, ''],
    // The competition's period, but the badge's venues.
    [{ window_kind: 'competition', threshold: 1 }, 'a b c', cup],
    [{ metric: 'points', window_kind: 'competition', threshold: 8 }, 'c a', cup],
    // It was deleted since.
    [{ window_kind: 'competition' }, 'a b'],
    [{ metric: 'points', window_kind: 'competition', threshold: 1 }, ''],
  ];
  for (const [changes, holders, competition] of cases) {
    const { kind, passIds } = badgeQualifiers({ ...regular, ...changes }, { ...facts, competition });
    assert.deepEqual([kind, passIds.join(' ')], ['threshold', holders], JSON.stringify(changes));
  }
});

test('a place among the best is shared with nobody, and nothing is no place', () => {
  const best = (rank_limit: number | null, changes: Partial<BadgeRule> = {}) =>
    badgeQualifiers({ ...regular, rule_type: 'rank', rank_limit, ...changes }, facts).passIds.join(' ');
  // c and d tie at one game; the lower id takes the last place.
  assert.equal(best(3), 'a b c');
  // A limit of 0 is raised to 1, and a beats b on id at two games each.
  assert.equal(best(0), 'a');
  assert.equal(best(9, { metric: 'cards_played' }), 'b c a', 'who played no card has no place');
});

test('a number of days ends today and includes it', () => {
  const rolling = (window_days: number) => badgeWindow({ window_kind: 'rolling_days', window_days }, { today });
  // Today counts as day one, so 30 days reach back 29, to 9 February; b's game on the 8th needs
  // 31.
  assert.deepEqual(rolling(30), { from: '2025-02-09', to: today });
  assert.deepEqual(rolling(1), { from: today, to: today });
});
