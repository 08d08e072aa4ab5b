/*
 * Checks how the host looks up and corrects who played in a past game, through the two attendance
 * handlers. Each test starts with a game held at one venue while another is the current one, so a
 * record that took its details from tonight would be noticed. Small helpers put attendance in
 * directly, save a list of ticked players and read back what still counts.
 */
import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';
import { openTestDatabase } from '../../test/support/database.ts';
import { openPage } from '../../test/support/page.ts';
import { insertRow, row, rows, run } from '../database/index.ts';
import { registerPlayers } from './index.ts';

// The game's time below is written without an offset, so it is read in this zone: 00:30 on 5
// December in Sydney is 13:30 UTC on the 4th.
process.env.TZ = 'Australia/Sydney';

registerPlayers();
const { ask } = openPage();

/** A Friday three weeks ago, after midnight. */
const datetime = new Date('2026-12-05T00:30').toISOString();

beforeEach(async () => {
  openTestDatabase();
  await ask('set-player-identity-enabled', true);
  // The night ends at 01:00, so a game at 00:30 on Saturday still belongs to Friday. That is why
  // `gig_date` is expected to be 2026-12-04.
  const friday = { day_of_week: 5, start_time: '19:00', end_time: '01:00' };
  insertRow('venues', { id: 'bar', name: 'Bar', code: 'V1', ...friday });
  insertRow('venues', { id: 'tonight', name: 'Tonight', code: 'V2', ...friday });
  run(`UPDATE game_settings SET current_venue_id = 'tonight'`);
  insertRow('playlists', { id: 'hits', name: 'Hits' });
  const played = { playlistId: 'hits', venue_id: 'bar', players_paper: 2, players_digital: 3 };
  insertRow('game_history', { id: 'old', datetime, ...played });
  for (const id of ['sam', 'Alex', 'kim', 'removed']) {
    insertRow('player_passes', { id, code: id, display_name: id, created_at: '', updated_at: '' });
  }
  run(`UPDATE player_passes SET deleted_at = 'now' WHERE id = 'removed'`);
});

/**
 * Uses the Pass id as the record's id as well, so it can be called once per player in a test.
 */
const took = (pass_id: string, changes = {}) =>
  insertRow('attendance', { id: pass_id, pass_id, game_history_id: 'old', datetime, created_at: '', ...changes });
const save = (...entries: [passId: string, cardsPlayed: number][]) =>
  ask('set-game-attendance', {
    gameHistoryId: 'old',
    entries: entries.map(([passId, cardsPlayed]) => ({ passId, cardsPlayed })),
  });
/**
 * Leaves voided records out, so a player who was unticked is missing from the result.
 */
const played = () =>
  Object.fromEntries(
    rows<{ pass: string; cards: number }>(
      'SELECT pass_id AS pass, cards_played AS cards FROM attendance WHERE voided_at IS NULL ORDER BY pass_id',
    ).map(({ pass, cards }) => [pass, cards]),
  );

test('every player is listed with what is recorded of them in that game', async () => {
  took('sam', { cards_played: 4 });
  // Taken back, so kim is not attending, but the 3 cards are still listed.
  took('kim', { cards_played: 3, source: 'paper', voided_at: 'now' });
  insertRow('attendance', { id: 'before', pass_id: 'kim', datetime: '2026-10', venue_id: 'bar', created_at: '' });
  // At another venue, so it must not become sam's last visit to this one.
  insertRow('attendance', {
    id: 'elsewhere',
    pass_id: 'sam',
    datetime: '2026-11',
    venue_id: 'tonight',
    created_at: '',
  });
  const nothing = { attending: false, cardsPlayed: null, onPhone: false, lastSeenAtVenue: null };
  assert.deepEqual(await ask('list-game-attendance', 'old'), {
    success: true,
    game: { id: 'old', datetime, venueName: 'Bar', playlistName: 'Hits', playersPaper: 2 },
    defaultCards: 2,
    players: [
      { id: 'Alex', code: 'Alex', displayName: 'Alex', ...nothing },
      { ...nothing, id: 'kim', code: 'kim', displayName: 'kim', cardsPlayed: 3, lastSeenAtVenue: '2026-10' },
      { ...nothing, id: 'sam', code: 'sam', displayName: 'sam', attending: true, cardsPlayed: 4, onPhone: true },
    ],
  });
  assert.deepEqual(await ask('list-game-attendance', 'gone'), {
    success: false,
    error: 'That game is no longer in the history',
  });
});

test('a save records exactly who is ticked, for the night of the game', async () => {
  // A removed Pass with a record in this game. It is not counted among those attending, and the
  // later saves that leave it out do not void its record.
  took('removed');
  assert.deepEqual(await save(['sam', 2], ['Alex', 6], ['removed', 1]), {
    success: true,
    attending: 2,
    added: 2,
    updated: 0,
    removed: 0,
  });
  // These two are not known beforehand. The id is kept to show at the end that the same record
  // came back.
  const { id, created_at, ...record } =
    row<Record<string, unknown>>(`SELECT * FROM attendance WHERE pass_id = 'sam'`) ?? {};
  assert.deepEqual(record, {
    pass_id: 'sam',
    game_history_id: 'old',
    datetime,
    venue_id: 'bar',
    venue_code: 'V1',
    venue_name: 'Bar',
    playlist_name: 'Hits',
    gig_date: '2026-12-04',
    source: 'paper',
    cards_played: 2,
    voided_at: null,
    org_id: null,
    synced_at: null,
  });

  // Emptied so that the number of rows afterwards tells what the saves below have queued.
  run('DELETE FROM sync_outbox');
  const changed = async (...entries: Parameters<typeof save>) => {
    const { success, ...counts } = await save(...entries);
    return [counts, rows('SELECT 1 FROM sync_outbox').length];
  };
  // Saving the same list again changes nothing and so queues nothing.
  assert.deepEqual(await changed(['sam', 2], ['Alex', 6]), [{ attending: 2, added: 0, updated: 0, removed: 0 }, 0]);
  // The host's number replaces the stored one even when it is lower, here 6 to 3, and sam is taken
  // back for being left out. Two records changed, two are queued.
  assert.deepEqual(await changed(['Alex', 3]), [{ attending: 1, added: 0, updated: 1, removed: 1 }, 2]);
  assert.deepEqual(played(), { Alex: 3, removed: 1 });
  await save(['sam', 5]);
  assert.deepEqual(played(), { removed: 1, sam: 5 });
  assert.equal(
    row<{ id: string }>(`SELECT id FROM attendance WHERE pass_id = 'sam'`)?.id,
    id,
    'the same record is back',
  );
});

test('naming players raises the count of those on paper, not by those on phones', async () => {
  const counted = () => row('SELECT players_paper AS paper, players_total AS total FROM game_history');
  took('sam');
  run('UPDATE game_history SET players_total = 5');
  await save(['sam', 1], ['kim', 1]);
  // sam has a phone, so kim is the one paper player named. That is within the 2 already counted,
  // and nothing is raised.
  assert.deepEqual(counted(), { paper: 2, total: 5 });
  run('UPDATE game_history SET players_paper = 1, players_total = 4');
  await save(['sam', 1], ['kim', 1], ['Alex', 1]);
  // kim and Alex make two on paper where 1 was counted, so paper goes from 1 to 2 and the total
  // rises by the same one, from 4 to 5.
  assert.deepEqual(counted(), { paper: 2, total: 5 });
});

test('a save that fails in the middle leaves everything as it was', async (context) => {
  context.mock.method(console, 'error', () => {});
  took('sam');
  // Saving kim alone needs a new record for kim and an update that takes sam back. The trigger
  // makes the update fail, and neither change may remain.
  run(`CREATE TRIGGER refuse BEFORE UPDATE ON attendance BEGIN SELECT RAISE(ABORT, 'no'); END`);
  assert.deepEqual(await save(['kim', 1]), { success: false, error: 'no' });
  assert.deepEqual(played(), { sam: 1 });
});
