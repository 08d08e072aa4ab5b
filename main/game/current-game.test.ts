import assert from 'node:assert/strict';
import { beforeEach, mock, test } from 'node:test';
import { openTestDatabase } from '../../test/support/database.ts';
import { row, rows, run } from '../database/index.ts';
import {
  beginDigitalGame,
  clearCurrentGame,
  currentGameHistoryId,
  currentVenueSnapshot,
  ensureCurrentGame,
  finaliseCurrentGame,
  forgetDigitalGame,
  gameVenueSnapshot,
  restampCurrentGameVenue,
  storedGameId,
} from './index.ts';

process.env.TZ = 'Australia/Sydney';

/** 4 December 2026 is a Friday. */
const itIs = (local: string) => mock.timers.setTime(new Date(local).getTime());
mock.timers.enable({ apis: ['Date'] });

const addVenue = (id: string, start: string, end: string) =>
  run(
    `INSERT INTO venues (id, name, day_of_week, start_time, end_time, code) VALUES (?, ?, 5, ?, ?, ?)`,
    id,
    `The ${id}`,
    start,
    end,
    `code ${id}`,
  );
const choose = (venue: string | null) => run('UPDATE game_settings SET current_venue_id = ?', venue);
const games = () => rows<{ id: string }>('SELECT id FROM game_history');

beforeEach(() => {
  openTestDatabase();
  itIs('2026-12-04T22:00');
  run(`INSERT INTO playlists (id, name) VALUES ('hits', 'Hits')`);
  run(`UPDATE game_settings SET current_playlist_id = 'hits'`);
  run('INSERT INTO general_settings (player_identity_enabled) VALUES (1)');
  addVenue('Crown', '21:00', '01:00');
  addVenue('Anchor', '18:00', '23:00');
});

test('the first write that needs a game makes it, reading never does', () => {
  assert.equal(currentGameHistoryId(), null);
  assert.equal(games().length, 0);
  const game = ensureCurrentGame();
  assert.ok(game);
  assert.equal(ensureCurrentGame(), game);
  assert.deepEqual(games(), [{ id: game }]);

  run('DELETE FROM game_history');
  assert.equal(currentGameHistoryId(), null);
  assert.equal(storedGameId(), null, 'a game that is gone is forgotten');

  run('UPDATE game_settings SET current_playlist_id = NULL');
  assert.equal(ensureCurrentGame(), null);
  assert.equal(games().length, 0);
});

test('a game stays current for its night', () => {
  const game = ensureCurrentGame();
  itIs('2026-12-04T23:59');
  assert.equal(currentGameHistoryId(), game);
  choose('Crown');
  itIs('2026-12-05T00:30');
  assert.equal(currentGameHistoryId(), game);
  itIs('2026-12-05T01:00');
  assert.equal(currentGameHistoryId(), null);
  assert.equal(storedGameId(), null);
  assert.notEqual(ensureCurrentGame(), game);
  assert.equal(games().length, 2);
});

test('the game that ends gets its phone players, past midnight too', (context) => {
  const game = ensureCurrentGame();
  run('UPDATE game_history SET players_paper = 12');
  const counts = () =>
    row<{ players_digital: number; players_total: number }>(
      'SELECT players_digital, players_total FROM game_history WHERE id = ?',
      game,
    );
  finaliseCurrentGame();
  assert.deepEqual(counts(), { players_digital: 0, players_total: 0 }, 'no phone game, nothing to write');

  run(`INSERT INTO digital_games (id, playlistId, gameCode) VALUES ('phones', 'hits', 'ABCD')`);
  for (const [index, status] of ['accepted', 'accepted', 'pending', 'removed', 'accepted'].entries()) {
    run(
      `INSERT INTO players (id, gameId, name, status, requestedCards) VALUES (?, 'phones', 'Sam', ?, 1)`,
      `player ${index}`,
      status,
    );
  }
  beginDigitalGame({ id: 'phones', code: 'ABCD', playlistId: 'hits', playlistName: '' });
  context.after(forgetDigitalGame);
  itIs('2026-12-05T00:10');
  assert.equal(currentGameHistoryId(), null, 'asked for in between, as every song does');
  finaliseCurrentGame();
  assert.deepEqual(counts(), { players_digital: 3, players_total: 15 });
});

test('a venue is copied as it is now; a deleted one leaves its name on the game', () => {
  assert.deepEqual(currentVenueSnapshot(), { id: null, code: null, name: null, venue: null });
  choose('Crown');
  const { venue, ...copy } = currentVenueSnapshot();
  assert.deepEqual(copy, { id: 'Crown', code: 'code Crown', name: 'The Crown' });
  assert.equal(venue?.start_time, '21:00');

  const game = ensureCurrentGame() as string;
  choose('Anchor');
  run(`UPDATE venues SET name = 'The New Crown' WHERE id = 'Crown'`);
  assert.equal(gameVenueSnapshot(game).name, 'The New Crown');
  run(`DELETE FROM venues`);
  assert.deepEqual(gameVenueSnapshot(game), {
    id: 'Crown',
    code: null,
    name: 'The Crown',
    venue: null,
    playlistName: 'Hits',
  });
  assert.deepEqual(currentVenueSnapshot(), { id: 'Anchor', code: null, name: null, venue: null });
  assert.deepEqual(gameVenueSnapshot('none'), { id: null, code: null, name: null, venue: null, playlistName: null });
});

const addRecords = (game: string | null) => {
  run(
    `INSERT INTO player_passes (id, code, display_name, created_at, updated_at) VALUES ('sam', 'AAAAAA', 'Sam', '', '')`,
  );
  const late = new Date('2026-12-05T00:20').toISOString();
  run(
    `INSERT INTO attendance (id, pass_id, game_history_id, datetime, created_at, voided_at) VALUES ('played', 'sam', ?, ?, '', 'now')`,
    game,
    late,
  );
  run(`INSERT INTO wins (id, game_history_id, datetime, created_at) VALUES ('won', ?, ?, '')`, game, late);
  run(`INSERT INTO wins (id, game_history_id, datetime, created_at) VALUES ('elsewhere', 'other', ?, '')`, late);
};

test('correcting the venue moves the game with everything recorded in it', () => {
  choose('Crown');
  const game = ensureCurrentGame();
  addRecords(game);
  itIs('2026-12-05T00:30');
  restampCurrentGameVenue();

  const moved = { venue_id: 'Crown', venue_name: 'The Crown', gig_date: '2026-12-04' };
  const records = () => [
    row('SELECT venue_id, venue_name, gig_date, venue_code FROM attendance'),
    ...rows('SELECT venue_id, venue_name, gig_date FROM wins ORDER BY id DESC'),
  ];
  const untouched = { venue_id: null, venue_name: null, gig_date: null };
  assert.deepEqual(records(), [{ ...moved, venue_code: 'code Crown' }, moved, untouched]);
  const queued = rows<{ entity: string; payload: string }>('SELECT entity, payload FROM sync_outbox ORDER BY rowid');
  assert.deepEqual(
    queued.map(({ payload }) => JSON.parse(payload)),
    [
      { ...row<object>('SELECT * FROM attendance'), pass_code: 'AAAAAA' },
      { ...row<object>(`SELECT * FROM wins WHERE id = 'won'`), pass_code: null },
    ],
  );

  itIs('2026-12-04T22:30');
  choose(null);
  restampCurrentGameVenue();
  const none = { venue_id: null, venue_name: null, gig_date: '2026-12-04' };
  assert.deepEqual(records(), [{ ...none, venue_code: null }, none, untouched]);
  assert.deepEqual(row('SELECT venue_id, venue_name FROM game_history'), { venue_id: null, venue_name: null });
});

test('a failing correction leaves every record as it was', (context) => {
  const log = context.mock.method(console, 'error', () => {});
  addRecords(ensureCurrentGame());
  choose('Crown');
  run(`CREATE TRIGGER refuse BEFORE UPDATE ON wins BEGIN SELECT RAISE(ABORT, 'no'); END`);
  restampCurrentGameVenue();
  assert.deepEqual(log.mock.calls[0]?.arguments, ['Re-stamp venue error:', 'no']);
  assert.equal(row<{ venue_id: null }>('SELECT venue_id FROM game_history')?.venue_id, null);
  assert.equal(row<{ venue_id: null }>('SELECT venue_id FROM attendance')?.venue_id, null);
  assert.equal(rows('SELECT 1 FROM sync_outbox').length, 0);
  clearCurrentGame();
  restampCurrentGameVenue();
  assert.equal(log.mock.callCount(), 1);
});
