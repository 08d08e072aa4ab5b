/*
 * Stores the host's badge definitions and passes each change on to the outgoing queue. The three
 * writes run inside write and answer with a result object, while the listing is a plain query. On
 * adding and updating, the row has to be stored before queueBadge runs, because that call is given
 * the id alone. Deleting goes the other way round: the row is read first and handed over once it
 * is gone from the table.
 */
import { randomUUID } from 'node:crypto';
import type { Failed } from '../../lib/common/answers.ts';
import type { Added, BadgeEntry, Changed } from '../../lib/common/competitions/answers.ts';
import { type Badge, type BadgeInput, validateBadge } from '../../lib/common/competitions/badge.ts';
import { currentOrgId } from '../account/index.ts';
import { insertRow, row, rows, run, updateRow } from '../database/index.ts';
import { queueBadge, retractBadge } from './outgoing.ts';
import { write } from './write.ts';

const gone: Failed = { success: false, error: 'That badge no longer exists' };

export const listBadges = () =>
  rows<BadgeEntry>(
    `SELECT badge.*, venue.name AS venue_name, competition.name AS competition_name,
       (SELECT count(*) FROM player_badges WHERE badge_id = badge.id) AS awarded_count
     FROM badges AS badge LEFT JOIN venues AS venue ON venue.id = badge.venue_id
       LEFT JOIN competitions AS competition ON competition.id = badge.competition_id
     ORDER BY badge.name COLLATE NOCASE`,
  );

/** Awards nothing by itself: the page asks for that, to tell the host how many it were. */
export const addBadge = (input: BadgeInput): Added =>
  write('Add badge', () => {
    const fields = validateBadge(input);
    const id = randomUUID();
    const now = new Date().toISOString();
    insertRow('badges', { id, ...fields, org_id: currentOrgId(), created_at: now, updated_at: now });
    queueBadge(id, { withPush: true });
    return { success: true, id };
  });

/** Nobody ever loses a badge by it. */
export const updateBadge = (input: BadgeInput & { id: string }): Changed =>
  write('Update badge', () => {
    const fields = validateBadge(input);
    // An unknown id changes no row, and then nothing is queued either.
    if (!updateRow('badges', input.id, { ...fields, updated_at: new Date().toISOString() })) return gone;
    queueBadge(input.id, { withPush: true });
    return { success: true };
  });

export const deleteBadge = (id: string): Changed =>
  write('Delete badge', () => {
    // Kept whole, because retractBadge needs the row after the table has lost it.
    const badge = row<Badge>('SELECT * FROM badges WHERE id = ?', id);
    if (!badge) return gone;
    // Awards point at the badge by its id, so they go before it does.
    run('DELETE FROM player_badges WHERE badge_id = ?', id);
    run('DELETE FROM badges WHERE id = ?', id);
    retractBadge(badge);
    return { success: true };
  });
