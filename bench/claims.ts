// The round as a phone is offered it, at a venue with 2,000 earlier games of which its player missed none, against the first
// night there.
import '../test/support/user-data.ts';

import { claimRound } from '../main/claims/round-claim.ts';
import { roundView } from '../main/claims/round-view.ts';
import { run, transaction } from '../main/database/index.ts';
import { newPass, switchPasses } from '../test/support/claims.ts';
import { openTestDatabase } from '../test/support/database.ts';
import { loadPlaylist } from '../test/support/phone-night.ts';
import { median, timeOf } from '../test/support/timing.ts';

const LIMIT = 1.3;
const GAMES = 2000;
const ROUNDS = 15;
/**
 * One view is too short to time by itself, so 200 are timed together and the median is divided
 * again: 40 ms would be 0.2 ms a view.
 */
const CALLS = 200;

openTestDatabase();
switchPasses(true);
loadPlaylist();
run(
  `INSERT INTO venues (id, name, code, day_of_week, start_time, end_time) VALUES ('bar', 'Bar', 'V1', 5, '20:00', '01:00')`,
);
run(`UPDATE game_settings SET current_venue_id = 'bar'`);
const code = newPass('sam');
// Claimed once before any timing, so the measured views are all of a round that has its claim.
claimRound({ code, cards: 1, cardNumbers: ['1'] });

const addEarlierGames = () =>
  transaction(() => {
    // Counts from 1 to `GAMES` and puts one game on each day going back: number 1 lies three days
    // ago, number 2,000 lies 2,002 days ago.
    run(
      `WITH RECURSIVE night (number) AS (SELECT 1 UNION ALL SELECT number + 1 FROM night WHERE number < ?)
       INSERT INTO game_history (id, datetime, playlistId, venue_id)
       SELECT 'earlier ' || number, strftime('%Y-%m-%dT21:00:00.000Z', 'now', '-' || (number + 2) || ' days'), 'hits', 'bar' FROM night`,
      GAMES,
    );
    // The join has no condition, so each earlier game is paired with each pass. The row takes the
    // game's id, which stays unique only while there is a single pass.
    run(
      `INSERT INTO attendance (id, pass_id, game_history_id, datetime, venue_id, created_at)
       SELECT game.id, pass.id, game.id, game.datetime, 'bar', '' FROM game_history AS game, player_passes AS pass
       WHERE game.id LIKE 'earlier%'`,
    );
  });
/**
 * Attendance goes first because its rows refer to the games. Its ids were copied from them, so one
 * pattern finds both.
 */
const removeEarlierGames = () => {
  for (const table of ['attendance', 'game_history']) run(`DELETE FROM ${table} WHERE id LIKE 'earlier%'`);
};

const views = () =>
  timeOf(() => {
    for (let call = 0; call < CALLS; call += 1) roundView(code, null);
  });

// An untimed run, so that the cost of the first calls does not fall on `first` alone.
views();
const first: number[] = [];
const late: number[] = [];
for (let round = 0; round < ROUNDS; round += 1) {
  first.push(await views());
  addEarlierGames();
  late.push(await views());
  // Takes the history away again, so that the next round's first timing also sees none.
  removeEarlierGames();
}
const [without, withGames] = [median(first) / CALLS, median(late) / CALLS];
const ratio = withGames / without;
console.log(
  `a round after ${GAMES} games: ${ratio.toFixed(2)} (${LIMIT}); ${withGames.toFixed(3)} ms, the first one ${without.toFixed(3)} ms`,
);
process.exit(ratio <= LIMIT ? 0 : 1);
