/*
 * Converts a badge between its stored entry, the draft the editor works on and the input sent to
 * the core. badgeDraft fills each gap with a value the fields can show, and badgeInput turns
 * blanks back into null or 0. The draft remembers hidden choices; those of venue, win filter and
 * competition are dropped only on sending.
 */
import type { BadgeEntry } from '../../../lib/common/competitions/answers.ts';
import type { BadgeInput, RuleType, WindowKind } from '../../../lib/common/competitions/badge.ts';
import { DEFAULT_COLOUR, DEFAULT_ICON } from '../../../lib/common/competitions/badge-art.ts';
import type { BadgeMetric } from '../../../lib/common/competitions/badge-holders.ts';
import type { Venue } from '../../../lib/common/venues/venue.ts';

/** A badge in the editor. What another choice hides keeps its value, should the host change back. */
export interface BadgeDraft {
  /**
   * Null for a badge not yet created; badgeInput leaves the id out, so whoever sends an update has
   * to add it.
   */
  id: string | null;
  name: string;
  description: string;
  icon: string;
  colour: string;
  scope: 'venue' | 'all_venues';
  venue_id: string | null;
  metric: BadgeMetric;
  /** Empty for any win. */
  pattern_filter: string;
  rule_type: RuleType;
  /**
   * Null while its field is empty, as are the two numbers below; badgeInput sends 0 for each.
   */
  threshold: number | null;
  rank_limit: number | null;
  window_days: number | null;
  window_kind: WindowKind;
  /**
   * Empty while no competition is chosen, which is sent as null.
   */
  competition_id: string;
  push_enabled: boolean;
  push_message: string;
}

/**
 * Also the source of default numbers for existing badges, so a change to the 10, 10 or 30 here
 * shows in the editor for stored badges that lack them.
 */
export const newBadge: BadgeDraft = {
  id: null,
  name: '',
  description: '',
  icon: DEFAULT_ICON,
  colour: DEFAULT_COLOUR,
  scope: 'all_venues',
  venue_id: null,
  metric: 'games_played',
  pattern_filter: '',
  rule_type: 'threshold',
  threshold: 10,
  rank_limit: 10,
  window_days: 30,
  window_kind: 'all_time',
  competition_id: '',
  push_enabled: false,
  push_message: '',
};

/**
 * A milestone stored with rank_limit null opens with 10 there, ready should the host switch to a
 * leaderboard. In the same way a badge for all venues gets the first venue preselected, or null if
 * there are none.
 */
export const badgeDraft = (badge: BadgeEntry, venues: readonly Venue[]): BadgeDraft => ({
  id: badge.id,
  name: badge.name,
  description: badge.description ?? '',
  icon: badge.icon,
  colour: badge.colour,
  scope: badge.scope,
  venue_id: badge.venue_id ?? venues[0]?.id ?? null,
  metric: badge.metric,
  pattern_filter: badge.pattern_filter ?? '',
  rule_type: badge.rule_type,
  threshold: badge.threshold ?? newBadge.threshold,
  rank_limit: badge.rank_limit ?? newBadge.rank_limit,
  window_days: badge.window_days ?? newBadge.window_days,
  window_kind: badge.window_kind,
  competition_id: badge.competition_id ?? '',
  push_enabled: badge.push_enabled === 1,
  push_message: badge.push_message ?? '',
});

/** The badge as it is sent: without what the other choices hide. */
export const badgeInput = ({ id: _id, ...draft }: BadgeDraft): BadgeInput => ({
  ...draft,
  venue_id: draft.scope === 'venue' ? draft.venue_id : null,
  pattern_filter: draft.metric === 'wins' ? draft.pattern_filter || null : null,
  threshold: draft.threshold ?? 0,
  rank_limit: draft.rank_limit ?? 0,
  window_days: draft.window_days ?? 0,
  competition_id: draft.window_kind === 'competition' ? draft.competition_id || null : null,
});
