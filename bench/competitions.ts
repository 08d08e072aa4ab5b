// Beside a long history: what badges cost after one more game, against reading that history; and turning Player Passes on,
// which queues all of it, against inserting the same items in as many transactions.
import '../test/support/user-data.ts';

import { randomUUID } from 'node:crypto';
import { DatabaseSync } from 'node:sqlite';
import { setImmediate } from 'node:timers/promises';
import { PATTERN_TYPES } from '../lib/common/game/patterns.ts';
import { awardThresholdBadges } from '../main/competitions/awards.ts';
import { participationFacts } from '../main/competitions/facts.ts';
import { registerCompetitions } from '../main/competitions/index.ts';
import { insertRow, rows, run, transaction } from '../main/database/index.ts';
import { registerParticipation } from '../main/participation/index.ts';
import { backfillSyncOutbox } from '../main/sync/backfill.ts';
import { openTestDatabase } from '../test/support/database.ts';
import { openPage } from '../test/support/page.ts';
import { median, timeOf } from '../test/support/timing.ts';

/**
 * Two ratios and one time in milliseconds: badges after one game may take a twentieth of the time
 * that reading the whole history takes.
 */
const AWARD_LIMIT = 0.05;
const QUEUE_LIMIT = 2;
const ANSWER_LIMIT_MS = 100;
const GAMES = 45_000;
const WINS = 5000;
const PLAYERS = 400;
const ROUNDS = 9;

/**
 * The original function is kept for the results, while anything else logged during the run is
 * dropped.
 */
const { log } = console;
console.log = () => {};
openTestDatabase();
registerParticipation();
registerCompetitions();
const page = openPage();
run('INSERT INTO general_settings (player_identity_enabled) VALUES (1)');

const stamps = { created_at: '', updated_at: '' };
const players = Array.from({ length: PLAYERS }, (_, index) => `player-${index}`);
/**
 * The nights repeat after 700 days: index 0 and index 700 both fall on 1 January 2024, so the
 * 45,000 games come to 64 or 65 a night.
 */
const nightOf = (index: number) => new Date(Date.UTC(2024, 0, 1 + (index % 700))).toISOString();
/**
 * Everything follows from the index except the random ids, so each fact has a game of its own. As
 * 400 is a multiple of 5, a player stays at one venue: indexes 1 and 401 are both `player-1` at
 * `venue-1`. Each player gets 112 or 113 games.
 */
const fact = (index: number) => ({
  id: randomUUID(),
  pass_id: players[index % PLAYERS],
  game_history_id: randomUUID(),
  datetime: nightOf(index),
  gig_date: nightOf(index).slice(0, 10),
  venue_id: `venue-${index % 5}`,
  venue_name: 'The Harbour Hotel',
  created_at: nightOf(index),
});
// One transaction for all 50,400 rows, which would otherwise be committed one by one.
transaction(() => {
  for (const id of players) insertRow('player_passes', { ...stamps, id, code: id, display_name: `The name of ${id}` });
  for (let index = 0; index < GAMES; index++)
    insertRow('attendance', { ...fact(index), cards_played: 1 + (index % 6) });
  for (let index = 0; index < WINS; index++) {
    insertRow('wins', { ...fact(index), pattern_type: PATTERN_TYPES[index % PATTERN_TYPES.length] });
  }
});
/**
 * Comes before the badges, because the fourth kind below needs the id of the competition.
 */
const cup = await page.ask('add-competition', { name: 'Cup', scope: 'all_venues' });
// The four kinds take turns, five badges of each, with thresholds rising from 20 to 210. Index 3,
// for example, is a points badge with the threshold 50.
for (let index = 0; index < 20; index++) {
  const badges = [
    { metric: 'games_played' },
    { metric: 'cards_played', scope: 'venue', venue_id: 'venue-1' },
    { metric: 'wins', pattern_filter: 'line', window_kind: 'rolling_days', window_days: 365 },
    { metric: 'points', window_kind: 'competition', competition_id: cup.success && cup.id },
  ];
  await page.ask('add-badge', { name: `Badge ${index}`, threshold: 20 + 10 * index, ...badges[index % badges.length] });
}

/** The longest that a page waited for an answer while the work ran. */
const longestWait = async (work: Promise<unknown>): Promise<number> => {
  let running = true;
  work.finally(() => {
    running = false;
  });
  let longest = 0;
  while (running) {
    // `setImmediate` gives the event loop a turn before each question, so the work can go on
    // between them. The time spent waiting for that turn is counted too, since a page would wait
    // through it as well.
    longest = Math.max(longest, await timeOf(() => setImmediate().then(() => page.ask('get-badge-art'))));
  }
  return longest;
};

/** How many transactions the work takes: each is written to the disk by itself. */
const countTransactions = async (work: () => Promise<unknown>): Promise<number> => {
  let count = 0;
  const { exec } = DatabaseSync.prototype;
  // Patched on the prototype, so it also sees connections opened elsewhere. It has to be a
  // `function` for `this` to be the database, and it counts only calls whose text is exactly
  // `COMMIT`.
  DatabaseSync.prototype.exec = function (sql) {
    count += Number(sql === 'COMMIT');
    return exec.call(this, sql);
  };
  await work();
  DatabaseSync.prototype.exec = exec;
  return count;
};

/**
 * `Object.values` supplies the parameters in the order of the properties, so the query that reads
 * the items must name its columns in the same order as this INSERT.
 */
const insertAll = (items: readonly Record<string, string>[]) =>
  transaction(() => {
    for (const item of items) {
      run(
        'INSERT INTO sync_outbox (id, entity, entity_id, payload, created_at) VALUES (?, ?, ?, ?, ?)',
        ...Object.values(item),
      );
    }
  });

const queueing: number[] = [];
const inserting: number[] = [];
const waits: number[] = [];
for (let round = 0; round < ROUNDS; round++) {
  // The queue starts empty in each round, so the backfill and later the bare inserts begin from
  // the same state.
  run('DELETE FROM sync_outbox');
  const transactions = await countTransactions(async () => {
    // A single backfill gives three figures: the outer call counts its transactions, `timeOf`
    // takes its length and `longestWait` the slowest answer meanwhile.
    queueing.push(await timeOf(async () => waits.push(await longestWait(backfillSyncOutbox()))));
  });
  const items = rows<Record<string, string>>('SELECT id, entity, entity_id, payload, created_at FROM sync_outbox');
  run('DELETE FROM sync_outbox');
  // Rounded up so that no item is left over: 10 items in 4 transactions make slices of 3, 3, 3 and
  // 1.
  const size = Math.ceil(items.length / transactions);
  const slices = Array.from({ length: transactions }, (_, index) => items.slice(index * size, (index + 1) * size));
  inserting.push(await timeOf(() => slices.forEach(insertAll)));
}

// Awards what the prepared history has already earned, so that the timed calls below deal with one
// new game and not with the backlog.
awardThresholdBadges({ silent: true });
const awards: number[] = [];
const readings: number[] = [];
for (let round = 0; round < ROUNDS; round++) {
  // Inserted outside the timing. With fewer rounds than players, `fact(round)` belongs to
  // `players[round]`, the same pass that is handed to the award.
  insertRow('attendance', { ...fact(round), cards_played: 3 });
  awards.push(await timeOf(() => awardThresholdBadges({ passIds: [players[round] as string] })));
  readings.push(await timeOf(() => participationFacts()));
}

const award = median(awards) / median(readings);
log(
  `badges after one more game: ${award.toFixed(3)} (${AWARD_LIMIT}); ${median(awards).toFixed(2)} ms, reading ${median(readings).toFixed(0)} ms`,
);
const queue = median(queueing) / median(inserting);
log(
  `queueing a whole history: ${queue.toFixed(2)} (${QUEUE_LIMIT}); ${median(queueing).toFixed(0)} ms, bare inserts ${median(inserting).toFixed(0)} ms`,
);
log(`longest wait for the core meanwhile: ${median(waits).toFixed(0)} ms (${ANSWER_LIMIT_MS})`);
process.exit(award <= AWARD_LIMIT && queue <= QUEUE_LIMIT && median(waits) <= ANSWER_LIMIT_MS ? 0 : 1);
