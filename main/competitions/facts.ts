import type { Facts } from '../../lib/common/competitions/scoring.ts';
import { rows } from '../database/index.ts';

/**
 * What standings and badges are worked out from: everything that players did and that was not taken back, or what these
 * players did. Those of a Pass removed since still count, for the games were played.
 */
export const participationFacts = (passIds?: readonly string[]): Facts => {
  const live = (columns: string, table: string) =>
    `SELECT pass_id, gig_date, venue_id, ${columns} FROM ${table} WHERE voided_at IS NULL
     AND ${passIds ? 'pass_id IN (SELECT value FROM json_each(?))' : 'pass_id IS NOT NULL'}`;
  const values = passIds ? [JSON.stringify(passIds)] : [];
  return {
    attendance: rows(live('cards_played', 'attendance'), ...values),
    wins: rows(live('pattern_type', 'wins'), ...values),
  };
};
