/** A promotion over some nights, at one venue or at all of them. It is only a view of the games that were played. */
import { shortText } from '../short-text.ts';
import { DATE_KEY } from '../venues/venue.ts';
import { type FormInput, oneOf, venueOf } from './form.ts';
import type { Multiplier, Period, Rule, Scope } from './scoring.ts';

export const AWARD_KINDS = ['points', 'prize', 'both'] as const;
const STATUSES = ['active', 'draft', 'ended'] as const;
const BONUS_EVENTS = ['all', 'card_played', 'wins'] as const;

export type AwardKind = (typeof AWARD_KINDS)[number];
export type BonusEvent = (typeof BONUS_EVENTS)[number];

export const LONGEST_COMPETITION_NAME = 80;
export const LONGEST_PRIZE = 200;
const LONGEST_NOTE = 80;

export interface CompetitionFields extends Scope, Period {
  name: string;
  scope: 'venue' | 'all_venues';
  award_kind: AwardKind;
  prize_description: string | null;
  /** Scoring never asks for it. */
  status: (typeof STATUSES)[number];
}

export interface Competition extends CompetitionFields {
  id: string;
  org_id: string | null;
  created_at: string;
  updated_at: string;
}

/** The price of one event. */
export interface CompetitionRule extends Rule {
  id: string;
  competition_id: string;
  custom_pattern_id: string | null;
}

export interface BonusNight extends Multiplier {
  id: string;
  competition_id: string;
  applies_to: BonusEvent;
  note: string | null;
}

export type CompetitionInput = FormInput<CompetitionFields>;

/** A price as the host typed it. */
export interface RuleInput {
  competitionId: string;
  eventType: 'card_played' | 'pattern_win';
  patternType?: string | null;
  points: unknown;
}

export interface BonusNightInput {
  competitionId: string;
  onDate: unknown;
  multiplier: unknown;
  appliesTo?: unknown;
  note?: unknown;
}

const optionalDate = (date: unknown, label: string): string | null => {
  if (date === null || date === undefined || date === '') return null;
  if (!DATE_KEY.test(String(date))) throw new Error(`Competition ${label} must be YYYY-MM-DD`);
  return String(date);
};

/** A competition from a page as it may be stored; otherwise an error with a sentence for the host. */
export const validateCompetition = (given: CompetitionInput): CompetitionFields => {
  const name = shortText(given.name, LONGEST_COMPETITION_NAME);
  if (!name) throw new Error('A competition name is required');
  const scope = oneOf(['venue', 'all_venues'], given.scope, 'venue');
  const venue_id = venueOf(scope, given.venue_id);
  const starts_on = optionalDate(given.starts_on, 'start date');
  const ends_on = optionalDate(given.ends_on, 'end date');
  if (starts_on && ends_on && ends_on < starts_on) throw new Error('A competition cannot end before it starts');
  return {
    name,
    scope,
    venue_id,
    starts_on,
    ends_on,
    award_kind: oneOf(AWARD_KINDS, given.award_kind, 'points'),
    status: oneOf(STATUSES, given.status, 'active'),
    prize_description: shortText(given.prize_description, LONGEST_PRIZE) || null,
  };
};

const MOST_POINTS = 1000;

/** A price as it is stored: whole points, none for what is no number. */
export const pricePoints = (points: unknown): number =>
  Math.min(MOST_POINTS, Math.max(0, Math.round(Number(points) || 0)));

export const validateBonusNight = ({ onDate, multiplier, appliesTo, note }: Omit<BonusNightInput, 'competitionId'>) => {
  const on_date = String(onDate ?? '');
  if (!DATE_KEY.test(on_date)) throw new Error('Pick a date');
  const factor = Number(multiplier);
  if (!Number.isFinite(factor) || factor <= 0) throw new Error('The multiplier must be above zero');
  return {
    on_date,
    multiplier: factor,
    applies_to: oneOf(BONUS_EVENTS, appliesTo, 'all'),
    note: shortText(note, LONGEST_NOTE) || null,
  };
};
