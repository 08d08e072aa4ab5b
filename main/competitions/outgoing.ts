/** Competitions, badges and awards as they travel to the account server. Queueing never fails the write that it follows. */
import type { Badge, PlayerBadge } from '../../lib/common/competitions/badge.ts';
import { row, rows } from '../database/index.ts';
import { withPassCode } from '../participation/index.ts';
import { queueSync, quietly, registerRecordKinds, storeItem, unsentPayload } from '../sync/index.ts';
import { competitionWith, type LoadedCompetition } from './stored-competitions.ts';

/** The server replaces rules and bonus nights by what it gets, so both lists are always complete. */
const competitionPayload = ({ competition, ...scoring }: LoadedCompetition) => ({ ...competition, ...scoring });

export const queueCompetition = (id: string) =>
  quietly(() => {
    const found = competitionWith(id);
    if (found) queueSync('competitions', id, competitionPayload(found));
  });

/** Takes back a competition that is gone by now: without it the server would go on with its standings for ever. */
export const retractCompetition = (deleted: LoadedCompetition) =>
  queueSync('competitions', deleted.competition.id, { ...competitionPayload(deleted), status: 'deleted' });

/**
 * The notification settings travel only with the host's own save. The server keeps those it has when they are absent, so one
 * machine's routine sending cannot switch off what another one of the business set up. A save that has not arrived yet
 * still counts.
 */
const badgePayload = ({ push_enabled, push_message, ...definition }: Badge) => {
  const unsent = unsentPayload('badges', definition.id);
  return { ...definition, ...(unsent && 'push_enabled' in unsent && { push_enabled, push_message }) };
};

export const queueBadge = (id: string, { withPush = false } = {}) =>
  quietly(() => {
    const badge = row<Badge>('SELECT * FROM badges WHERE id = ?', id);
    if (badge) queueSync('badges', id, withPush ? badge : badgePayload(badge));
  });

/** Its awards need no word of their own: they say nothing without their badge. */
export const retractBadge = (deleted: Badge) => queueSync('badges', deleted.id, { ...deleted, status: 'deleted' });

/** A silent award is news to nobody: the player gets no notification. */
const awardPayload = (award: PlayerBadge, silent: boolean) => {
  const payload = withPassCode(award);
  return payload && { ...payload, ...(silent && { silent }) };
};

export const queuePlayerBadge = (award: PlayerBadge, { silent = false } = {}) =>
  quietly(() => queueSync('player_badges', award.id, awardPayload(award, silent)));

const stored = <Row>(table: string, ids: readonly string[]) =>
  rows<Row>(`SELECT * FROM ${table} WHERE id IN (SELECT value FROM json_each(?))`, JSON.stringify(ids));

/** Tells the sync of this room's records, for those that were never queued. */
export const registerCompetitionRecords = () =>
  registerRecordKinds(
    {
      entity: 'competitions',
      ids: 'SELECT id FROM competitions',
      store: (ids) => {
        const found = ids.flatMap((id) => competitionWith(id) ?? []);
        for (const loaded of found) storeItem('competitions', loaded.competition.id, competitionPayload(loaded));
        return found.length;
      },
    },
    {
      entity: 'badges',
      ids: 'SELECT id FROM badges',
      store: (ids) => {
        const badges = stored<Badge>('badges', ids);
        for (const badge of badges) storeItem('badges', badge.id, badgePayload(badge));
        return badges.length;
      },
    },
    {
      entity: 'player_badges',
      ids: 'SELECT id FROM player_badges',
      store: (ids) => {
        const awards = stored<PlayerBadge>('player_badges', ids).flatMap((award) => {
          // One that was news when it was queued still is; any other came with an import.
          const unsent = unsentPayload('player_badges', award.id);
          return awardPayload(award, !unsent || unsent.silent === true) ?? [];
        });
        for (const award of awards) storeItem('player_badges', award.id, award);
        return awards.length;
      },
    },
  );
