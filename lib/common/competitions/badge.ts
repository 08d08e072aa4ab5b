/** The host's own awards for players. */
import { PATTERN_TYPES } from '../game/patterns.ts';
import { shortText } from '../short-text.ts';
import { normaliseColour, normaliseIcon } from './badge-art.ts';
import { BADGE_METRICS, type BadgeMetric, type BadgeRule } from './badge-holders.ts';
import { type FormInput, oneOf, venueOf } from './form.ts';

const WINDOW_KINDS = ['all_time', 'rolling_days', 'competition'] as const;

export type RuleType = 'threshold' | 'rank';
export type WindowKind = (typeof WINDOW_KINDS)[number];

export const LONGEST_BADGE_NAME = 60;
export const LONGEST_DESCRIPTION = 200;
export const LONGEST_PUSH_MESSAGE = 140;

export interface BadgeFields extends BadgeRule {
  name: string;
  description: string | null;
  icon: string;
  /** Six hex digits. */
  colour: string;
  scope: 'venue' | 'all_venues';
  metric: BadgeMetric;
  rule_type: RuleType;
  window_kind: WindowKind;
  competition_id: string | null;
  /** A paused badge is no longer awarded; those who have it keep it. */
  status: 'active' | 'paused';
  /** 1 when the account server tells a player who earns it. */
  push_enabled: number;
  push_message: string | null;
}

export interface Badge extends BadgeFields {
  id: string;
  org_id: string | null;
  created_at: string;
  updated_at: string;
}

/** A milestone that somebody has reached; a place among the best is never stored. */
export interface PlayerBadge {
  id: string;
  pass_id: string;
  badge_id: string;
  awarded_at: string;
  org_id: string | null;
}

export type BadgeInput = FormInput<BadgeFields>;

/** A whole number from a form that must be there. */
const atLeastOne = (value: unknown, refusal: string): number => {
  const number = Math.round(Number(value) || 0);
  if (number < 1) throw new Error(refusal);
  return number;
};

const patternFilter = (filter: unknown): string | null => {
  if (!filter) return null;
  const known = ['line', ...PATTERN_TYPES].find((type) => type === filter);
  if (!known) throw new Error('That win type is not one this app can score');
  return known;
};

/** On one line: it is shown in a phone's notification. */
const pushMessage = (message: unknown): string | null =>
  // biome-ignore lint/suspicious/noControlCharactersInRegex: a text that was pasted may hold them
  shortText(String(message ?? '').replace(/[\s\u0000-\u001f\u007f]+/g, ' '), LONGEST_PUSH_MESSAGE) || null;

/** A badge from a page as it may be stored; otherwise an error with a sentence for the host. */
export const validateBadge = (given: BadgeInput): BadgeFields => {
  const name = shortText(given.name, LONGEST_BADGE_NAME);
  if (!name) throw new Error('A badge name is required');
  const metric = BADGE_METRICS.find((known) => known === given.metric);
  if (!metric) throw new Error('Choose what the badge counts');
  const rule_type = oneOf(['threshold', 'rank'], given.rule_type, 'threshold');
  const isRank = rule_type === 'rank';
  const scope = oneOf(['venue', 'all_venues'], given.scope, 'all_venues');
  const venue_id = venueOf(scope, given.venue_id);
  const threshold = isRank ? null : atLeastOne(given.threshold, 'A threshold badge needs a number to reach');
  const rank_limit = isRank ? atLeastOne(given.rank_limit, 'A rank badge needs a top-N number') : null;
  const window_kind = oneOf(WINDOW_KINDS, given.window_kind, 'all_time');
  const window_days =
    window_kind === 'rolling_days' ? atLeastOne(given.window_days, 'A rolling badge needs a number of days') : null;
  const competition_id = window_kind === 'competition' && given.competition_id ? String(given.competition_id) : null;
  if (window_kind === 'competition' && !competition_id) throw new Error('Choose a competition');
  if (metric === 'points' && !competition_id) throw new Error('A points badge must be tied to a competition');
  return {
    name,
    description: shortText(given.description, LONGEST_DESCRIPTION) || null,
    icon: normaliseIcon(given.icon),
    colour: normaliseColour(given.colour),
    scope,
    venue_id,
    metric,
    pattern_filter: metric === 'wins' ? patternFilter(given.pattern_filter) : null,
    rule_type,
    threshold,
    rank_limit,
    window_kind,
    window_days,
    competition_id,
    status: oneOf(['active', 'paused'], given.status, 'active'),
    // A place among the best changes hands unseen: there is no moment at which anybody earns it.
    push_enabled: Number(!isRank && !!given.push_enabled),
    push_message: pushMessage(given.push_message),
  };
};
