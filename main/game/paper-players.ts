import { run } from '../database/index.ts';
import { currentGameHistoryId } from './current-game.ts';

/** Whoever claimed printed cards tonight is one of the paper players, of whom the host may have counted more. */
export const countClaimants = () => {
  run(
    `UPDATE game_history SET players_paper = named.count, players_total = ifnull(players_digital, 0) + named.count
     FROM (
       SELECT count(*) AS count FROM attendance WHERE game_history_id = ?1 AND source = 'paper' AND voided_at IS NULL
     ) AS named
     WHERE id = ?1 AND named.count > ifnull(players_paper, 0)`,
    currentGameHistoryId(),
  );
};
