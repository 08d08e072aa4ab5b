/** What the console says of a badge. */
import type { BadgeEntry } from '../../../lib/common/competitions/answers.ts';
import type { RuleType, WindowKind } from '../../../lib/common/competitions/badge.ts';
import type { BadgeMetric } from '../../../lib/common/competitions/badge-holders.ts';
import type { Venue } from '../../../lib/common/venues/venue.ts';
import type { Option } from '../../ui/index.ts';

/**
 * The order counts for the tests, which pick the leaderboard by its index, 1.
 */
export const KINDS: readonly Option<RuleType>[] = [
  { value: 'threshold', label: 'Milestone — earned once, kept forever' },
  { value: 'rank', label: 'Leaderboard — held until someone overtakes' },
];

/**
 * badgeSummary puts these labels in lower case in the middle of its line, so "Games played" reads
 * "10+ games played".
 */
export const METRICS: readonly Option<BadgeMetric>[] = [
  { value: 'games_played', label: 'Games played' },
  { value: 'cards_played', label: 'Cards played' },
  { value: 'wins', label: 'Wins' },
  { value: 'points', label: 'Competition points' },
];

/**
 * The empty value stands for no filter and becomes null on sending. The other labels also appear
 * in brackets in a badge's summary, as in "10+ wins (Full houses only)".
 */
export const WIN_FILTERS: readonly Option[] = [
  { value: '', label: 'Any win' },
  { value: 'full', label: 'Full houses only' },
  { value: 'line', label: 'Lines only (anything but a full house)' },
  { value: 'cross', label: 'Crosses only' },
  { value: 'corners', label: 'Four corners only' },
  { value: 'd-horizontal', label: 'Double lines across only' },
  { value: 'd-vertical', label: 'Double lines down only' },
];

export const PERIODS: readonly Option<WindowKind>[] = [
  { value: 'all_time', label: 'All time' },
  { value: 'rolling_days', label: 'A rolling number of days' },
  { value: 'competition', label: 'One competition' },
];

/** What came with an import may be in no list: then it speaks for itself. */
const labelOf = (options: readonly Option[], value: string) =>
  options.find((option) => option.value === value)?.label ?? value;

/**
 * A rolling window of 30 gives "last 30 days"; a kind that is neither rolling nor a competition
 * reads as "all time".
 */
const periodOf = ({ window_kind, window_days, competition_name }: BadgeEntry): string => {
  if (window_kind === 'rolling_days') return `last ${window_days} days`;
  // The name can be null, and the general wording then takes its place.
  return window_kind === 'competition' ? (competition_name ?? 'a competition') : 'all time';
};

/** "10+ games played · all venues · all time" */
export const badgeSummary = (badge: BadgeEntry, venues: readonly Venue[]): string => {
  // A rank limit of 3 gives "Top 3", a threshold of 10 gives "10+".
  const amount = badge.rule_type === 'rank' ? `Top ${badge.rank_limit}` : `${badge.threshold}+`;
  const filter = badge.pattern_filter ? ` (${labelOf(WIN_FILTERS, badge.pattern_filter)})` : '';
  // Looked up for every badge, but used only when the scope is a single venue; an id missing from
  // the list reads as a deleted venue.
  const venue = venues.find(({ id }) => id === badge.venue_id)?.name ?? 'a deleted venue';
  const place = badge.scope === 'all_venues' ? 'all venues' : venue;
  return `${amount} ${labelOf(METRICS, badge.metric).toLowerCase()}${filter} · ${place} · ${periodOf(badge)}`;
};

/**
 * Takes the place of a message that is empty or only spaces; its {badge} is then filled in like
 * that of a written message.
 */
export const DEFAULT_PUSH = 'You earned the {badge} badge!';
/**
 * Given to replaceAll as a plain string, where $ sequences have a special meaning, so a name set
 * here must not contain them. The badge name, which hosts type, goes through a function for that
 * reason.
 */
const SAMPLE_PLAYER = 'Alex';

/** A notification as a player would read it. */
export const pushPreview = (message: string, badgeName: string): string =>
  (message.trim() || DEFAULT_PUSH)
    .replaceAll(/\{badge\}/gi, () => badgeName.trim() || 'Badge name')
    .replaceAll(/\{player\}/gi, SAMPLE_PLAYER);
