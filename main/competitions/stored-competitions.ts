/*
 * Reads competitions from the database, one with its rules and bonus nights or all of them as a
 * list. Scoring, export and sending share the nested form of competitionWith; competitionRecord
 * flattens that same result into one object.
 */
import type { CompetitionEntry, CompetitionRecord } from '../../lib/common/competitions/answers.ts';
import type { BonusNight, Competition, CompetitionRule } from '../../lib/common/competitions/competition.ts';
import { row, rows } from '../database/index.ts';

/** A competition with its scoring; null when there is none with this id. */
export const competitionWith = (id: string | null) => {
  // A null id needs no check of its own: in SQL nothing equals NULL, so no row is found and the
  // answer is null.
  const competition = row<Competition>('SELECT * FROM competitions WHERE id = ?', id);
  if (!competition) return null;
  return {
    competition,
    rules: rows<CompetitionRule>('SELECT * FROM competition_rules WHERE competition_id = ?', id),
    multipliers: rows<BonusNight>('SELECT * FROM competition_multipliers WHERE competition_id = ?', id),
  };
};

/**
 * Derived from the function, so a list added to its result reaches the users of this type by
 * itself.
 */
export type LoadedCompetition = NonNullable<ReturnType<typeof competitionWith>>;

/**
 * The lists are spread in last and would replace columns named rules or multipliers.
 */
export const competitionRecord = (id: string): CompetitionRecord | null => {
  const found = competitionWith(id);
  return found && { ...found.competition, rules: found.rules, multipliers: found.multipliers };
};

/** Running ones first, the newest on top. */
export const listCompetitions = () =>
  rows<CompetitionEntry>(
    `SELECT competition.*, venue.name AS venue_name,
       (SELECT count(*) FROM competition_multipliers WHERE competition_id = competition.id) AS multiplier_count
     FROM competitions AS competition LEFT JOIN venues AS venue ON venue.id = competition.venue_id
     ORDER BY competition.status, competition.starts_on DESC NULLS LAST, competition.name COLLATE NOCASE`,
  );
