/*
 * Runs the participation functions on a fresh test database and checks three traces of each call:
 * the rows stored, the entries waiting in sync_outbox and the passes announced as changed. Two
 * passes, sam and alex, and one Friday venue are there before every test. The last test watches
 * through a second connection that a record and its queue entry are committed together.
 */
import assert from 'node:assert/strict';
import { DatabaseSync } from 'node:sqlite';
import { beforeEach, mock, test } from 'node:test';
import { openTestDatabase } from '../../test/support/database.ts';
import { db, dbPath, insertRow, row, rows, run } from '../database/index.ts';
import { on } from '../events.ts';
import { venueSnapshot } from '../venues/index.ts';
import {
  adoptServerPass,
  changePass,
  createPass,
  creditWin,
  ensureAttendanceForWin,
  type PlayedGame,
  paperCardHolder,
  paperCardsOf,
  recordAttendance,
  recordConsent,
  recordWin,
  takePaperCards,
} from './index.ts';

// Local times such as the one half past midnight below are read in this zone, so the nights come
// out alike on every machine.
process.env.TZ = 'Australia/Sydney';

mock.method(console, 'log', () => {});

let news: (string | null)[] = [];
on('participation-changed', (passId) => {
  news.push(passId);
});

let game: PlayedGame;

// The venue must exist before its snapshot is taken, and the news is emptied last so that a test
// sees just its own.
beforeEach(() => {
  openTestDatabase();
  run('INSERT INTO general_settings (player_identity_enabled) VALUES (1)');
  for (const id of ['sam', 'alex']) {
    insertRow('player_passes', { id, code: id.toUpperCase(), display_name: '', created_at: '', updated_at: '' });
  }
  // The hours run past midnight, so early Saturday can still belong to Friday's night.
  const friday = { day_of_week: 5, start_time: '19:00', end_time: '01:00' };
  insertRow('venues', { id: 'bar', name: 'Bar', code: 'V1', ...friday });
  game = { id: 'game', venue: venueSnapshot('bar'), defaultCards: 2 };
  news = [];
});

const switchOff = () => run('UPDATE general_settings SET player_identity_enabled = 0');

/**
 * Spreads the payload beside its entity, so that an entry can be compared directly with the stored
 * row.
 */
const queue = () =>
  rows<{ entity: string; payload: string }>('SELECT entity, payload FROM sync_outbox ORDER BY rowid').map(
    ({ entity, payload }) => ({ entity, ...JSON.parse(payload) }),
  );

test('a player took part in a game once, with the most cards they were seen with', () => {
  const take = (cardsPlayed: number) => recordAttendance({ passId: 'sam', game, cardsPlayed, playlistName: 'Hits' });
  const stored = () => row<{ cards_played: number; voided_at: string | null }>('SELECT * FROM attendance');
  // Zero cards are stored as one, since a new record takes at least 1.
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
  // Four raises the stored 1; two is below 4 and changes nothing. The array is evaluated from left
  // to right, so the count is read after both calls.
  assert.deepEqual([take(4), take(2), stored()?.cards_played], [id, id, 4]);
  assert.deepEqual(news, ['sam', 'sam'], 'what changes nothing is no news');
  // Two writes leave one entry, which holds the latest state of the row.
  assert.deepEqual(queue(), [{ entity: 'attendance', ...stored(), pass_code: 'SAM' }]);

  run(`UPDATE attendance SET voided_at = 'then'`);
  assert.equal(ensureAttendanceForWin('sam', game), id);
  assert.equal(stored()?.voided_at, 'then', 'what the host took back stays so');
  // The record was taken back, so even a lower count brings it back, with the larger of 2 and 4.
  take(2);
  assert.deepEqual([stored()?.cards_played, stored()?.voided_at], [4, null]);
  assert.equal(recordAttendance({ passId: null, game }), null);
  switchOff();
  // Alex has no record yet, so the null comes from the switch and not from a record found.
  assert.equal(recordAttendance({ passId: 'alex', game }), null);
});

test('a win counts once for its card, pattern and kind, and finds its player later', () => {
  const win = (changes = {}) =>
    recordWin({
      passId: null,
      game,
      cardNumber: 12,
      patternType: 'custom',
      customPatternId: 'heart',
      source: 'digital',
      ...changes,
    });
  const first = win();
  assert.equal(win(), first);
  assert.deepEqual([queue().length, news], [1, [null]]);
  // Each of these differs from the first win in one respect, pattern, kind or card, and so makes a
  // win of its own: five ids with the first.
  const others = [
    { customPatternId: 'star' },
    { patternType: 'full', customPatternId: null },
    { source: 'paper' },
    { cardNumber: 13 },
  ];
  assert.equal(new Set([first, ...others.map(win)]).size, 5);

  // The win had no player, so sam fills the gap; alex comes too late and gets the same id without
  // taking it over.
  assert.equal(win({ passId: 'sam' }), first);
  assert.equal(win({ passId: 'alex' }), first);
  assert.equal(row<{ pass: string }>('SELECT pass_id AS pass FROM wins WHERE id = ?', first)?.pass, 'sam');
  // The game's default of 2 cards is noted, as paper although the win was digital, because the
  // backfill passes that kind. Neither the win without a player nor alex's attempt adds a row.
  assert.deepEqual(rows('SELECT pass_id, cards_played, source FROM attendance'), [
    { pass_id: 'sam', cards_played: 2, source: 'paper' },
  ]);

  run(`UPDATE wins SET voided_at = 'then'`);
  // A win that was taken back no longer matches, so the same card and pattern make a new one.
  assert.notEqual(win(), first);
  switchOff();
  assert.equal(win({ cardNumber: 14 }), null);
});

test('a win credited afterwards counts for the night it was won on', () => {
  const winId = recordWin({
    passId: null,
    game,
    cardNumber: 1,
    source: 'paper',
    patternType: 'full',
    customPatternId: null,
  });
  assert.ok(winId);
  // Half past midnight on Saturday 5 December 2026: still Friday's night.
  const datetime = new Date('2026-12-05T00:30').toISOString();
  news = [];
  assert.ok(creditWin(winId, 'sam', { ...game, datetime }));
  // 00:30 lies before the closing time of 01:00, so the night is that of 4 December. The stamp
  // comes from the game given when crediting, not from the moment of the call.
  assert.deepEqual(row('SELECT pass_id, datetime, gig_date, venue_id FROM attendance'), {
    pass_id: 'sam',
    datetime,
    gig_date: '2026-12-04',
    venue_id: 'bar',
  });
  // Crediting nobody takes the player off the win again. Its entry, the first queued, then has no
  // pass code, and both the former holder and null are announced.
  creditWin(winId, null, game);
  assert.deepEqual([queue()[0]?.pass_code, new Set(news)], [null, new Set(['sam', null])]);
  assert.equal(creditWin('none', 'sam', game), false);
});

test('a printed card has one holder in a game, and a corrected number leaves a trail', () => {
  const take = (passId: string, ...cardNumbers: number[]) =>
    takePaperCards({ passId, gameHistoryId: 'game', playlistId: 'hits', cardNumbers });
  take('sam', 13, 12);
  // Sam's 12 and 13 are both released, then 12 and 14 claimed, which leaves 13 free for alex
  // further down.
  take('sam', 12, 14);
  assert.deepEqual(paperCardsOf('sam', 'game'), [12, 14]);
  // Card 15 is free and goes in first, but 14 is sam's. The failure undoes the whole transaction,
  // so alex holds nothing, and the announcement after it is not reached.
  assert.throws(() => take('alex', 15, 14));
  assert.deepEqual([paperCardsOf('alex', 'game'), paperCardHolder('game', 14)], [[], 'sam']);
  take('alex', 13);
  assert.deepEqual(
    [paperCardHolder('game', 13), paperCardHolder('other', 13), news],
    ['alex', null, ['sam', 'sam', 'alex']],
  );
  const [released] = rows<{ at: string }>('SELECT released_at AS at FROM paper_card_claims WHERE card_number = 13');
  const kept = rows<{ at: string }>('SELECT claimed_at AS at FROM paper_card_claims WHERE card_number = 12');
  // The second claim on 12 starts at the very moment 13 was released, because one call uses a
  // single timestamp for both steps.
  assert.equal(kept[1]?.at, released?.at, 'a card that stays reads as one unbroken hold');
});

test('a player agrees to hear from one business, and can take it back', () => {
  recordConsent('sam', true);
  // From here consents belong to another business, so the earlier grant under local stays
  // untouched.
  run(`UPDATE profiles SET organisation_id = 'company'`);
  recordConsent('sam', true);
  recordConsent('sam', false);
  const consents = rows<{ org_id: string; granted_at: string | null; revoked_at: string | null }>(
    'SELECT * FROM player_consents ORDER BY org_id',
  );
  assert.deepEqual(
    consents.map(({ org_id, granted_at, revoked_at }) => [org_id, !!granted_at, !!revoked_at]),
    [
      ['company', false, true],
      ['local', true, false],
    ],
  );
  // Consents are queued by pass, so three calls leave one entry, with the withdrawal from the
  // company as its last state.
  assert.deepEqual(queue(), [{ entity: 'consents', ...consents[0], pass_code: 'SAM' }]);
});

test('a kill can come at any moment: no record is stored without being queued', () => {
  // A second connection sees only what is committed, so it shows what would survive a kill at that
  // moment.
  const beside = new DatabaseSync(dbPath ?? '', { readOnly: true });
  const stored = () =>
    JSON.stringify(
      ['player_passes', 'attendance', 'wins', 'player_consents'].map((table) =>
        beside.prepare(`SELECT * FROM ${table}`).all(),
      ),
    );
  let before = '';
  const early: string[] = [];
  // Runs while a queue entry is being written. If the other connection already sees a change by
  // then, the record was committed ahead of its entry.
  db?.function('stored_early', (entity) => {
    if (stored() !== before) early.push(String(entity));
    return null;
  });
  // Updates are watched as well as inserts, because a record that is already waiting can have its
  // entry rewritten.
  db?.exec(`CREATE TEMP TRIGGER queued BEFORE INSERT ON main.sync_outbox BEGIN SELECT stored_early(new.entity); END;
            CREATE TEMP TRIGGER queued_again BEFORE UPDATE ON main.sync_outbox BEGIN SELECT stored_early(new.entity); END`);
  const win = { game, cardNumber: 4, source: 'paper', patternType: 'full', customPatternId: null } as const;
  // The order matters: the second call raises the record of the first, the fourth gives the
  // third's win to sam, and the fifth needs that win to credit alex.
  const writes: (() => unknown)[] = [
    () => recordAttendance({ passId: 'sam', game, cardsPlayed: 1 }),
    () => recordAttendance({ passId: 'sam', game, cardsPlayed: 3 }),
    () => recordWin({ ...win, passId: null }),
    () => recordWin({ ...win, passId: 'sam' }),
    () => creditWin(rows<{ id: string }>('SELECT id FROM wins')[0]?.id ?? '', 'alex', game),
    () => recordConsent('sam', true),
    () => changePass('sam', { display_name: 'Sam' }),
    () => createPass({ displayName: 'Kim', email: 'kim@example.org' }),
    () => adoptServerPass({ code: 'ABC234', displayName: 'Lee' }),
  ];
  for (const write of writes) {
    before = stored();
    write();
    // A write that changed nothing would pass unnoticed and prove nothing, so each must leave a
    // visible change; its source text names the culprit.
    assert.notEqual(stored(), before, String(write));
  }
  beside.close();
  assert.deepEqual(early, []);
});
