/** Competitions, badges and awards as they travel to the account server. Queueing never fails the write that it follows. */
import { row, rows } from '../database/index.ts';
import { withPassCode } from '../participation/index.ts';
import { queueSync, quietly } from '../sync/index.ts';

type Row = Record<string, unknown>;

/** A competition with its scoring; null when there is none with this id. */
export const competitionWith = (competitionId: string) => {
  const competition = row<Row>('SELECT * FROM competitions WHERE id = ?', competitionId);
  if (!competition) return null;
  return {
    competition,
    rules: rows<Row>('SELECT * FROM competition_rules WHERE competition_id = ?', competitionId),
    multipliers: rows<Row>('SELECT * FROM competition_multipliers WHERE competition_id = ?', competitionId),
  };
};

export const queueCompetition = (competitionId: string, { status }: { status?: string } = {}) =>
  quietly(() => {
    const found = competitionWith(competitionId);
    if (!found) return;
    const { competition, ...scoring } = found;
    // The server replaces its rules and bonus nights by these, so both lists are always complete.
    queueSync('competitions', competitionId, { ...competition, ...scoring, ...(status && { status }) });
  });

/** The notification settings that the host saved and that have not travelled yet. */
const waitingPushSettings = (badgeId: string) => {
  const waiting = row<{ payload: string }>(
    `SELECT payload FROM sync_outbox
     WHERE entity = 'badges' AND entity_id = ? AND synced_at IS NULL AND json_valid(payload)`,
    badgeId,
  );
  if (!waiting) return {};
  const { push_enabled, push_message } = JSON.parse(waiting.payload);
  return { push_enabled, push_message };
};

/**
 * The notification settings travel only with the host's own save (`withPush`). The server keeps those it has when they are
 * absent, so one machine's routine sending cannot switch off what another one of the business set up.
 */
export const queueBadge = (badgeId: string, { withPush = false } = {}) =>
  quietly(() => {
    const badge = row<Row>('SELECT * FROM badges WHERE id = ?', badgeId);
    if (!badge) return;
    const { push_enabled, push_message, ...definition } = badge;
    queueSync('badges', badgeId, withPush ? badge : { ...definition, ...waitingPushSettings(badgeId) });
  });

export const queuePlayerBadge = (
  award: { id: string; pass_id: string } | undefined,
  /** News to nobody: the player gets no notification. */
  { silent = false } = {},
) =>
  quietly(() => {
    const payload = withPassCode(award);
    if (award && payload) queueSync('player_badges', award.id, { ...payload, ...(silent && { silent }) });
  });
