import type { PlayerBadges } from '../../lib/common/competitions/answers.ts';
import type { Badge } from '../../lib/common/competitions/badge.ts';
import { badgeQualifiers } from '../../lib/common/competitions/badge-holders.ts';
import { localDateKey } from '../../lib/common/venues/gig-date.ts';
import { rows } from '../database/index.ts';
import { participationFacts } from './facts.ts';
import { competitionWith } from './stored-competitions.ts';

const workOutRanks = (today: string) => {
  const badges = rows<Badge>(`SELECT * FROM badges WHERE status = 'active' AND rule_type = 'rank'`);
  const facts = badges.length ? participationFacts() : { attendance: [], wins: [] };
  return badges.map((badge) => ({
    badge,
    ...badgeQualifiers(badge, { ...facts, today, competition: competitionWith(badge.competition_id) }),
  }));
};

/** Who is among the best, by today's date. Kept, because after a game a whole room looks at its Passes. */
let ranks: { today: string; places: ReturnType<typeof workOutRanks> } | null = null;

/** To be called whenever players did something, and when the host changes how it counts. */
export const forgetRanks = () => {
  ranks = null;
};

const currentRanks = () => {
  const today = localDateKey(new Date());
  if (ranks?.today !== today) ranks = { today, places: workOutRanks(today) };
  return ranks.places;
};

/** The milestones that a player has reached, whatever became of the badge, and the places held at this moment. */
export const playerBadges = (passId: string): PlayerBadges => ({
  earned: rows(
    `SELECT badge.*, award.awarded_at FROM player_badges AS award JOIN badges AS badge ON badge.id = award.badge_id
     WHERE award.pass_id = ? ORDER BY award.awarded_at DESC`,
    passId,
  ),
  standings: currentRanks().flatMap(({ badge, passIds, totals }) => {
    const place = passIds.indexOf(passId);
    return place < 0 ? [] : [{ ...badge, position: place + 1, value: totals.get(passId) ?? 0 }];
  }),
});
