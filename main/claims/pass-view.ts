/*
 * Puts together what a player sees of their Pass, from its code alone. A code that finds none ends
 * in a 404 before anything is counted. Otherwise the id of the Pass found leads to its attendance,
 * its wins and its badges.
 */
import type { PassView, ShownBadge } from '../../lib/common/claims/answers.ts';
import { Refusal } from '../../lib/http/refusal.ts';
import { playerBadges } from '../competitions/index.ts';
import { row } from '../database/index.ts';
import { passWithCode } from '../participation/index.ts';

/** The host's own side of a badge is nobody else's business. */
const shown = ({ name, description, icon, colour }: ShownBadge): ShownBadge => ({ name, description, icon, colour });

/** What a player has of their Pass. Its code is the key to it. */
export const passView = (code: string | undefined): PassView => {
  const pass = passWithCode(code);
  if (!pass) throw new Refusal(404, 'No Pass with that code');
  const played = row<{ games: number; cards: number }>(
    'SELECT count(*) AS games, ifnull(sum(cards_played), 0) AS cards FROM attendance WHERE pass_id = ? AND voided_at IS NULL',
    pass.id,
  );
  // A voided row stops counting without being deleted, here as in the attendance above.
  const won = row<{ wins: number }>(
    'SELECT count(*) AS wins FROM wins WHERE pass_id = ? AND voided_at IS NULL',
    pass.id,
  );
  // Both lists pass through `shown`, so the date and the position have to be added again by name.
  const { earned, standings } = playerBadges(pass.id);
  return {
    code: pass.code,
    displayName: pass.display_name,
    gamesPlayed: played?.games ?? 0,
    cardsPlayed: played?.cards ?? 0,
    wins: won?.wins ?? 0,
    badges: earned.map((badge) => ({ ...shown(badge), awarded_at: badge.awarded_at })),
    standings: standings.map((badge) => ({ ...shown(badge), position: badge.position })),
  };
};
