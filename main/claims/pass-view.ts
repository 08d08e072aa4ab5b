import type { PassView } from '../../lib/common/claims/answers.ts';
import { Refusal } from '../../lib/http/refusal.ts';
import { row, rows } from '../database/index.ts';
import { passWithCode } from '../participation/index.ts';

/** What a player has of their Pass. Its code is the key to it. */
export const passView = (code: string | undefined): PassView => {
  const pass = passWithCode(code);
  if (!pass) throw new Refusal(404, 'No Pass with that code');
  const played = row<{ games: number; cards: number }>(
    'SELECT count(*) AS games, ifnull(sum(cards_played), 0) AS cards FROM attendance WHERE pass_id = ? AND voided_at IS NULL',
    pass.id,
  );
  const won = row<{ wins: number }>(
    'SELECT count(*) AS wins FROM wins WHERE pass_id = ? AND voided_at IS NULL',
    pass.id,
  );
  return {
    code: pass.code,
    displayName: pass.display_name,
    gamesPlayed: played?.games ?? 0,
    cardsPlayed: played?.cards ?? 0,
    wins: won?.wins ?? 0,
    badges: rows<PassView['badges'][number]>(
      `SELECT badges.name, badges.description, badges.icon, badges.colour, player_badges.awarded_at
       FROM player_badges JOIN badges ON badges.id = player_badges.badge_id
       WHERE player_badges.pass_id = ? ORDER BY player_badges.awarded_at DESC`,
      pass.id,
    ),
    standings: [],
  };
};
