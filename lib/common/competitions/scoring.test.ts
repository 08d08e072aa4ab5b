/*
 * Checks how `standings` turns attendance and wins into a ranked table. The helpers build facts
 * and a competition that all agree on one Friday at one venue, so each test overrides just the
 * field it is about. Prices come from `seedRules`, which ties the expected points to the default
 * prices: 1 for a card, 5 for a full card and 2 for the other patterns.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import {
  type AttendanceFact,
  multiplierFor,
  type ScoredCompetition,
  seedRules,
  standings,
  type WinFact,
} from './scoring.ts';

const friday = '2026-12-04';
const played = (pass_id: string | null, cards_played: number, changes: Partial<AttendanceFact> = {}) => ({
  pass_id,
  cards_played,
  gig_date: friday,
  venue_id: 'crown',
  ...changes,
});
const won = (pass_id: string, pattern_type: string | null, changes: Partial<WinFact> = {}) => ({
  pass_id,
  pattern_type,
  gig_date: friday,
  venue_id: 'crown',
  ...changes,
});
/**
 * The window runs from that Friday to the Friday after, with both ends counted; `changes` can open
 * a side or alter the scope.
 */
const cup = (changes: Partial<ScoredCompetition['competition']> = {}): ScoredCompetition => ({
  competition: { scope: 'venue', venue_id: 'crown', starts_on: friday, ends_on: '2026-12-11', ...changes },
  rules: seedRules('cup'),
  multipliers: [],
});

// Sam gets 6 for cards, 2 for the cross and 0 for a win without a pattern, so 8. Ada and Kim tie
// on everything, so the text order of their ids decides. Lee's unpriced win still earns a row.
test('every card earns, every win once, and a table has one order', () => {
  const attendance = [played('sam', 6), played('sam', 0), played('kim', 6), played('ada', 6), played(null, 9)];
  const wins = [won('kim', 'full'), won('sam', 'cross'), won('sam', null), won('lee', 'no such'), won('ada', 'full')];
  assert.deepEqual(standings({ ...cup(), attendance, wins }), [
    { pass_id: 'ada', points: 11, games_played: 1, cards_played: 6, wins: 1 },
    { pass_id: 'kim', points: 11, games_played: 1, cards_played: 6, wins: 1 },
    { pass_id: 'sam', points: 8, games_played: 2, cards_played: 6, wins: 2 },
    { pass_id: 'lee', points: 0, games_played: 0, cards_played: 0, wins: 1 },
  ]);
});

test('a competition counts its own nights at its own venues', () => {
  const attendance = [
    played('first night', 1),
    played('last night', 1, { gig_date: '2026-12-11' }),
    played('before', 1, { gig_date: '2026-12-03' }),
    played('after', 1, { gig_date: '2026-12-12' }),
    played('undated', 1, { gig_date: null }),
    played('elsewhere', 1, { venue_id: 'anchor' }),
    played('nowhere', 1, { venue_id: null }),
  ];
  // Everybody who counts has one point, so the names come out in text order. A single-venue scope
  // without a venue matches nothing, not even a fact that has no venue.
  const cases: [changes: Partial<ScoredCompetition['competition']>, players: string][] = [
    [{}, 'first night, last night'],
    [{ starts_on: null }, 'before, first night, last night'],
    [{ ends_on: null }, 'after, first night, last night'],
    [{ scope: 'all_venues', venue_id: null }, 'elsewhere, first night, last night, nowhere'],
    [{ venue_id: null }, ''],
  ];
  for (const [changes, players] of cases) {
    const table = standings({ ...cup(changes), attendance, wins: [] });
    assert.equal(table.map(({ pass_id }) => pass_id).join(', '), players, JSON.stringify(changes));
  }
});

test('bonuses of one night multiply, each for what it applies to', () => {
  const multipliers = [
    { on_date: friday, multiplier: 1.5 },
    { on_date: friday, multiplier: 3, applies_to: 'wins' },
    { on_date: friday, multiplier: 7, applies_to: 'card_played' },
    { on_date: friday, multiplier: 0, applies_to: 'all' },
    { on_date: friday, multiplier: Number.NaN, applies_to: 'all' },
    { on_date: '2026-12-05', multiplier: 100, applies_to: 'all' },
  ];
  // 1.5 × 7: a bonus without `applies_to` counts for both events, while zero and NaN are skipped
  // instead of spoiling the product.
  assert.equal(multiplierFor(multipliers, friday, 'card_played'), 10.5);
  const attendance = [played('sam', 1)];
  const [sam] = standings({ ...cup(), multipliers, attendance, wins: [won('sam', 'full')] });
  assert.equal(sam?.points, 10.5 + 5 * 4.5);
});
