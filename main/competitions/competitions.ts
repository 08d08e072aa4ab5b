/** Competitions, their prices and bonus nights. */
import { randomUUID } from 'node:crypto';
import type { Failed } from '../../lib/common/answers.ts';
import type { Added, Changed } from '../../lib/common/competitions/answers.ts';
import {
  type BonusNightInput,
  type CompetitionInput,
  pricePoints,
  type RuleInput,
  validateBonusNight,
  validateCompetition,
} from '../../lib/common/competitions/competition.ts';
import { seedRules } from '../../lib/common/competitions/scoring.ts';
import { currentOrgId } from '../account/index.ts';
import { insertRow, row, run, updateRow } from '../database/index.ts';
import { awardChangedCompetition } from './awards.ts';
import { queueCompetition, retractCompetition } from './outgoing.ts';
import { competitionWith } from './stored-competitions.ts';
import { write } from './write.ts';

/**
 * The answer to an update or a delete whose id matches no competition.
 */
const gone: Failed = { success: false, error: 'That competition no longer exists' };

/** What follows every change of how a competition counts. */
const changed = (id: string): { success: true } => {
  queueCompetition(id);
  awardChangedCompetition(id);
  return { success: true };
};

/** It is priced from the first moment. */
export const addCompetition = (input: CompetitionInput): Added =>
  write('Add competition', () => {
    // Bad input leaves by an exception that write turns into a failed answer, so no row has been
    // touched by then.
    const fields = validateCompetition(input);
    const id = randomUUID();
    const now = new Date().toISOString();
    insertRow('competitions', { id, ...fields, org_id: currentOrgId(), created_at: now, updated_at: now });
    // Each starting price is a row of its own, which setCompetitionRule later finds and changes.
    // They have to be in before the competition is queued, as the message carries them.
    for (const rule of seedRules(id)) insertRow('competition_rules', { id: randomUUID(), ...rule });
    queueCompetition(id);
    return { success: true, id };
  });

export const updateCompetition = (input: CompetitionInput & { id: string }): Changed =>
  write('Update competition', () => {
    // Input is checked before the id is looked up, so a blank name on a deleted competition is
    // answered with the complaint about the name.
    const fields = validateCompetition(input);
    const found = updateRow('competitions', input.id, { ...fields, updated_at: new Date().toISOString() });
    return found ? changed(input.id) : gone;
  });

/** The games it scored stay as they are. */
export const deleteCompetition = (id: string): Changed =>
  write('Delete competition', () => {
    // Reads the competition together with its rules while they still exist, because the message
    // about the deletion is made from this copy. Asked for after the deletes, it would find
    // nothing to send.
    const deleted = competitionWith(id);
    if (!deleted) return gone;
    run('DELETE FROM competition_rules WHERE competition_id = ?', id);
    run('DELETE FROM competition_multipliers WHERE competition_id = ?', id);
    run('DELETE FROM competitions WHERE id = ?', id);
    retractCompetition(deleted);
    awardChangedCompetition(id);
    return { success: true };
  });

export const setCompetitionRule = ({ competitionId, eventType, patternType = null, points }: RuleInput): Changed =>
  write('Set competition rule', () => {
    // Compared and stored in its final form: 2.5 typed over a stored 3 becomes 3 again, counts as
    // no change, and neither queues nor awards anything.
    const price = { points: pricePoints(points) };
    // Card prices have no pattern, and in SQL a comparison with = NULL is not true for any row. IS
    // matches null as well as text; with = the existing card price would be missed and a second
    // one inserted.
    const rule = row<{ id: string; points: number }>(
      'SELECT id, points FROM competition_rules WHERE competition_id = ? AND event_type = ? AND pattern_type IS ?',
      competitionId,
      eventType,
      patternType,
    );
    // The field is saved whenever it is left.
    if (rule?.points === price.points) return { success: true };
    // A price the competition already has is changed in place, so its id stays. Only a combination
    // without a row yet gets a new one.
    if (rule) updateRow('competition_rules', rule.id, price);
    else {
      const event = { event_type: eventType, pattern_type: patternType };
      insertRow('competition_rules', { id: randomUUID(), competition_id: competitionId, ...event, ...price });
    }
    return changed(competitionId);
  });

export const addBonusNight = ({ competitionId, ...night }: BonusNightInput): Changed =>
  write('Add bonus night', () => {
    // The check runs while the row is being put together, so a night without a date or with a
    // multiplier of 0 is refused before the insert.
    insertRow('competition_multipliers', {
      id: randomUUID(),
      competition_id: competitionId,
      ...validateBonusNight(night),
    });
    return changed(competitionId);
  });

export const deleteBonusNight = (id: string): Changed =>
  write('Delete bonus night', () => {
    // The caller knows the night only by its id, and the competition has to be told of the change.
    // Deleting and returning in one statement gives both; a second delete of the same night
    // returns no row and queues nothing.
    const night = row<{ competition: string }>(
      'DELETE FROM competition_multipliers WHERE id = ? RETURNING competition_id AS competition',
      id,
    );
    return night ? changed(night.competition) : { success: false, error: 'That night is already gone' };
  });
