import type { PlayerBadges } from '../../lib/common/competitions/answers.ts';
import type { Badge } from '../../lib/common/competitions/badge.ts';
import { badgeQualifiers } from '../../lib/common/competitions/badge-holders.ts';
import { localDateKey } from '../../lib/common/venues/gig-date.ts';
import { rows, untilNextWrite } from '../database/index.ts';
import { participationFacts } from './facts.ts';
import { competitionWith } from './stored-competitions.ts';

/** Who is among the best, for every badge that says so. A whole room looks at its Passes after a game. */
const ranks = untilNextWrite(() => {
  const badges = rows<Badge>(`SELECT * FROM badges WHERE status = 'active' AND rule_type = 'rank'`);
  if (badges.length === 0) return [];
  const facts = { ...participationFacts(), today: localDateKey(new Date()) };
  return badges.map((badge) => ({
    badge,
    ...badgeQualifiers(badge, { ...facts, competition: competitionWith(badge.competition_id) }),
  }));
});

/** The milestones that a player has reached, whatever became of the badge, and the places held at this moment. */
export const playerBadges = (passId: string): PlayerBadges => ({
  earned: rows(
    `SELECT badge.*, award.awarded_at FROM player_badges AS award JOIN badges AS badge ON badge.id = award.badge_id
     WHERE award.pass_id = ? ORDER BY award.awarded_at DESC`,
    passId,
  ),
  standings: ranks().flatMap(({ badge, passIds, totals }) => {
    const place = passIds.indexOf(passId);
    return place < 0 ? [] : [{ ...badge, position: place + 1, value: totals.get(passId) ?? 0 }];
  }),
});
