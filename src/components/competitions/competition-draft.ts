/*
 * Makes the values the competition editor works on, either blank or from a stored entry. Inputs
 * need texts, so a date or prize that is null becomes ''.
 */
import type { CompetitionEntry } from '../../../lib/common/competitions/answers.ts';
import type { CompetitionFields } from '../../../lib/common/competitions/competition.ts';
import type { Venue } from '../../../lib/common/venues/venue.ts';

/** A competition in the editor; empty texts for what it has not. */
export interface CompetitionDraft extends CompetitionFields {
  /**
   * Null until the competition is stored; on saving it decides between add and update.
   */
  id: string | null;
  starts_on: string;
  ends_on: string;
  prize_description: string;
}

/**
 * With no venue to choose from, the scope starts as 'all_venues' and venue_id is null.
 */
export const newCompetition = (venues: readonly Venue[]): CompetitionDraft => ({
  id: null,
  name: '',
  scope: venues.length ? 'venue' : 'all_venues',
  venue_id: venues[0]?.id ?? null,
  starts_on: '',
  ends_on: '',
  award_kind: 'points',
  prize_description: '',
  status: 'active',
});

/**
 * A competition for all venues still gets the first venue filled in, so that switching its scope
 * to one venue has a choice ready. Saving sets venue_id back to null unless the scope is 'venue'.
 */
export const competitionDraft = (competition: CompetitionEntry, venues: readonly Venue[]): CompetitionDraft => {
  const { id, name, scope, award_kind, status, starts_on, ends_on, prize_description } = competition;
  return {
    id,
    name,
    scope,
    venue_id: competition.venue_id ?? venues[0]?.id ?? null,
    starts_on: starts_on ?? '',
    ends_on: ends_on ?? '',
    award_kind,
    prize_description: prize_description ?? '',
    status,
  };
};
