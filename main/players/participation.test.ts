/*
 * Checks the rules for storing attendance and wins against a real test database, calling the
 * functions directly with no page between. Each test starts from the same rows: Player Passes on,
 * two Passes, and one current venue. The steps within a test build on one another, so their order
 * matters.
 */
import assert from 'node:assert/strict';
import { beforeEach, mock, test } from 'node:test';
import { openTestDatabase } from '../../test/support/database.ts';
import { row, rows, run } from '../database/index.ts';
import { ensureAttendanceForWin, recordAttendance, recordWin } from './index.ts';

// `recordWin` logs a line whenever it meets a win it already has, which these tests cause on
// purpose.
mock.method(console, 'log', () => {});

beforeEach(() => {
  openTestDatabase();
  // Without this row switched on, `recordAttendance` and `recordWin` would answer null and store
  // nothing.
  run('INSERT INTO general_settings (player_identity_enabled) VALUES (1)');
  for (const id of ['sam', 'alex']) {
    run(
      `INSERT INTO player_passes (id, code, display_name, created_at, updated_at) VALUES (?, ?, '', '', '')`,
      id,
      id.toUpperCase(),
    );
  }
  run(
    `INSERT INTO venues (id, name, code, day_of_week, start_time, end_time) VALUES ('bar', 'Bar', 'V1', 5, '19:00', '23:00')`,
  );
  run(`UPDATE game_settings SET current_venue_id = 'bar'`);
});

const queued = () =>
  rows<{ entity: string }>('SELECT entity FROM sync_outbox ORDER BY rowid').map(({ entity }) => entity);

test('a player took part in a game once, with the most cards they were seen with', () => {
  const take = (cardsPlayed: number, more = {}) =>
    recordAttendance({ passId: 'sam', gameHistoryId: 'game', cardsPlayed, playlistName: 'Hits', ...more });
  const stored = () => row<{ cards_played: number; voided_at: string | null }>('SELECT * FROM attendance');
  // Asks for 0 cards, but a new record has at least 1, hence the `cards_played: 1` expected below.
  const id = take(0);
  assert.deepEqual(
    { ...stored(), datetime: 0, gig_date: 0, created_at: 0 },
    {
      id,
      pass_id: 'sam',
      game_history_id: 'game',
      datetime: 0,
      venue_id: 'bar',
      venue_code: 'V1',
      venue_name: 'Bar',
      playlist_name: 'Hits',
      gig_date: 0,
      source: 'digital',
      cards_played: 1,
      voided_at: null,
      org_id: null,
      created_at: 0,
      synced_at: null,
    },
  );
  // 4 raises the stored 1, then 2 is lower and changes nothing. The array is evaluated from left
  // to right, so the count is read after both calls.
  assert.deepEqual([take(4), take(2), stored()?.cards_played], [id, id, 4]);

  run(`UPDATE attendance SET voided_at = 'then'`);
  assert.equal(ensureAttendanceForWin('sam', 'game'), id);
  assert.equal(stored()?.voided_at, 'then', 'what the host took back stays so');
  // An ordinary sighting does bring a voided record back, and keeps the higher count: max(2, 4) is
  // 4.
  take(2);
  assert.deepEqual([stored()?.cards_played, stored()?.voided_at], [4, null]);
  assert.equal(recordAttendance({ passId: null, gameHistoryId: 'game' }), null);
  run('UPDATE general_settings SET player_identity_enabled = 0');
  assert.equal(recordAttendance({ passId: 'alex', gameHistoryId: 'game' }), null);
});

test('a win counts once for its card, pattern and kind, and finds its player later', () => {
  const win = (changes = {}) =>
    recordWin({
      passId: null,
      gameHistoryId: 'game',
      cardNumber: 12,
      patternType: 'custom',
      customPatternId: 'heart',
      source: 'digital',
      ...changes,
    });
  const first = win();
  assert.equal(win(), first);
  // The repeated call had no player to add, so it queued nothing and the one entry is from the
  // first.
  assert.deepEqual(queued(), ['wins']);
  const others = [
    { customPatternId: 'star' },
    { patternType: 'full', customPatternId: null },
    { source: 'paper' },
    { cardNumber: 13 },
  ];
  // Each change alters one part of what identifies a win, so the four new ids and the first make
  // five.
  assert.equal(new Set([first, ...others.map(win)]).size, 5);

  assert.equal(win({ passId: 'sam' }), first);
  // The credit is filled in only where `pass_id` is still null, so a later player cannot take it
  // from sam.
  assert.equal(win({ passId: 'alex' }), first);
  assert.equal(row<{ pass: string }>('SELECT pass_id AS pass FROM wins WHERE id = ?', first)?.pass, 'sam');
  // Crediting the win made this record. The backfill stores the default of 2 cards and the source
  // 'paper', though the win itself was digital.
  assert.deepEqual(rows('SELECT pass_id, cards_played, source FROM attendance'), [
    { pass_id: 'sam', cards_played: 2, source: 'paper' },
  ]);

  run(`UPDATE wins SET voided_at = 'then'`);
  // A voided win is not matched as existing, so the same card and pattern can be recorded anew.
  assert.notEqual(win(), first);
  run('UPDATE general_settings SET player_identity_enabled = 0');
  assert.equal(win({ cardNumber: 14 }), null);
});
