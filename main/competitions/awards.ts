/** Gives milestones to those who have reached them: once each, for ever. */
import { randomUUID } from 'node:crypto';
import type { Badge, PlayerBadge } from '../../lib/common/competitions/badge.ts';
import { badgeQualifiers } from '../../lib/common/competitions/badge-holders.ts';
import { localDateKey } from '../../lib/common/venues/gig-date.ts';
import { currentOrgId, playerIdentityEnabled } from '../account/index.ts';
import { insertRow, rows, transaction } from '../database/index.ts';
import { onceATurn } from '../events.ts';
import { participationFacts } from './facts.ts';
import { queueBadge, queuePlayerBadge } from './outgoing.ts';
import { competitionWith } from './stored-competitions.ts';

/** Those still to be had: the badge of a competition that was deleted would go to everybody for what they did elsewhere. */
const milestones = () =>
  rows<Badge>(
    `SELECT * FROM badges WHERE status = 'active' AND rule_type = 'threshold'
     AND (window_kind <> 'competition' OR competition_id IN (SELECT id FROM competitions))`,
  );

/** Who has which badge already, as one text each. */
const holdings = (passIds: readonly string[] | undefined) => {
  const ofThese = passIds ? 'WHERE pass_id IN (SELECT value FROM json_each(?))' : '';
  const values = passIds ? [JSON.stringify(passIds)] : [];
  const held = rows<PlayerBadge>(`SELECT pass_id, badge_id FROM player_badges ${ofThese}`, ...values);
  return new Set(held.map(({ pass_id, badge_id }) => `${pass_id} ${badge_id}`));
};

interface AwardRun {
  /** Only these players: nobody else can have earned anything. */
  passIds?: readonly string[];
  badges?: readonly Badge[];
  /** News to nobody: no player is notified. So it is whenever the host has moved the bar, not the player. */
  silent?: boolean;
}

export const awardThresholdBadges = ({ passIds, badges = milestones(), silent = false }: AwardRun = {}) => {
  if (!playerIdentityEnabled() || badges.length === 0) return { awarded: 0 };
  const facts = { ...participationFacts(passIds), today: localDateKey(new Date()) };
  const held = holdings(passIds);
  const awards = badges.flatMap((badge) => {
    const { passIds: reached } = badgeQualifiers(badge, {
      ...facts,
      competition: competitionWith(badge.competition_id),
    });
    return reached
      .filter((pass_id) => !held.has(`${pass_id} ${badge.id}`))
      .map((pass_id): PlayerBadge => {
        const awarded_at = new Date().toISOString();
        return { id: randomUUID(), pass_id, badge_id: badge.id, awarded_at, org_id: currentOrgId() };
      });
  });
  transaction(() => {
    for (const award of awards) insertRow('player_badges', { ...award });
    // The server finds an award's badge in the same batch, even when it has never heard of it.
    for (const badgeId of new Set(awards.map(({ badge_id }) => badge_id))) queueBadge(badgeId);
    for (const award of awards) queuePlayerBadge(award, { silent });
  });
  return { awarded: awards.length };
};

/** A competition counts in another way now, also for what was played long ago. */
export const awardChangedCompetition = (competitionId: string) => {
  const badges = milestones().filter(({ competition_id }) => competition_id === competitionId);
  awardThresholdBadges({ badges, silent: true });
};

const named = new Set<string>();

const awardNamed = onceATurn(() => {
  const passIds = [...named];
  named.clear();
  awardThresholdBadges({ passIds });
});

/** These players may have earned something; whoever just did gets to know it. */
export const awardAfter = (passId: string | null) => {
  if (!passId) return;
  named.add(passId);
  awardNamed();
};
