/*
 * Checks how wins of printed cards are recorded and credited, by asking the registered handlers
 * through a test page and then reading the wins and attendance tables. Before each test the
 * database is opened anew and given a current playlist, the players sam and kim, and Player Passes
 * switched on. The handlers have to be registered before the first `ask`, which the set-up itself
 * makes.
 */
import assert from 'node:assert/strict';
import { beforeEach, mock, test } from 'node:test';
import type { ManualWin } from '../../lib/common/players/wins.ts';
import { openTestDatabase } from '../../test/support/database.ts';
import { openPage } from '../../test/support/page.ts';
import { insertRow, row, rows, run } from '../database/index.ts';
import { ensureCurrentGame } from '../game/index.ts';
import { registerPlay } from '../play/index.ts';
import { registerPlayers } from './index.ts';

registerPlay();
registerPlayers();
const { ask } = openPage();
mock.method(console, 'log', () => {});

const check = async (win: Partial<ManualWin> = {}) => {
  const answer = await ask('record-manual-win', { cardNumber: 12, patternType: 'horizontal', ...win });
  assert.ok(answer.success);
  return answer;
};
/**
 * Undefined means that there is no such win, null that the win has no player.
 */
const playerOf = (winId: string | null) =>
  row<{ pass: string | null }>('SELECT pass_id AS pass FROM wins WHERE id = ?', winId)?.pass;
const claim = (pass_id: string, card_number: number, released_at: string | null = null) => {
  const claimed = { game_history_id: ensureCurrentGame(), claimed_at: '2026', released_at };
  insertRow('paper_card_claims', { id: `${pass_id} ${card_number}`, pass_id, card_number, ...claimed });
};

beforeEach(async () => {
  openTestDatabase();
  await ask('clear-game-tables');
  run('INSERT INTO general_settings (player_identity_enabled) VALUES (1)');
  insertRow('playlists', { id: 'hits', name: 'Hits' });
  run(`UPDATE game_settings SET current_playlist_id = 'hits'`);
  for (const id of ['sam', 'kim']) {
    insertRow('player_passes', { id, code: id, display_name: id, created_at: '', updated_at: '' });
  }
});

test('a card that is checked again has won once, on each pattern', async () => {
  const first = await check();
  assert.deepEqual(await check(), { ...first, alreadyRecorded: true });
  const full = await check({ patternType: 'full' });
  // Another pattern on the same card is a win of its own: a new id, and no alreadyRecorded in the
  // answer.
  assert.deepEqual([full.alreadyRecorded, full.winId === first.winId], [undefined, false]);
  assert.equal(playerOf(first.winId), null);

  await check({ passId: 'sam' });
  assert.equal(playerOf(first.winId), 'sam', 'a later check names the player');
  // The first name stays. This check does not move the win to kim, yet it still puts kim in the
  // game's attendance, as the two rows below show.
  await check({ passId: 'kim' });
  assert.equal(playerOf(first.winId), 'sam');
  assert.deepEqual(rows('SELECT pass_id, cards_played FROM attendance'), [
    { pass_id: 'sam', cards_played: 2 },
    { pass_id: 'kim', cards_played: 2 },
  ]);
});

test('a win goes to who holds the card, unless the host says whose it is', async () => {
  claim('sam', 1);
  claim('sam', 2);
  // A claim with a release time no longer holds its card, so card 3 ends without a player.
  claim('sam', 3, '2027');
  const players = [
    await check({ cardNumber: 1 }),
    await check({ cardNumber: 2, passId: 'kim' }),
    await check({ cardNumber: 3 }),
  ];
  assert.deepEqual(
    players.map(({ winId }) => playerOf(winId)),
    ['sam', 'kim', null],
  );
});

test('a win without a card number, a game or Player Passes stops nobody', async () => {
  // NaN is recorded as no number. Nothing tells whether two such checks are of one card, so each
  // gets its own win.
  const unknown = [await check({ cardNumber: Number.NaN }), await check({ cardNumber: Number.NaN })];
  assert.equal(new Set(unknown.map(({ winId }) => winId)).size, 2);
  run('UPDATE game_settings SET current_playlist_id = NULL, current_game_history_id = NULL');
  const { winId } = await check();
  assert.deepEqual(row('SELECT game_history_id, card_number FROM wins WHERE id = ?', winId), {
    game_history_id: null,
    card_number: 12,
  });
  run('UPDATE general_settings SET player_identity_enabled = 0');
  // With Player Passes off the check still succeeds, only without the id of a win.
  assert.deepEqual(await check({ cardNumber: 13 }), { success: true, winId: null });
});

test('a win is credited in the night it was won, moved to another player and taken back', async () => {
  const { winId } = await check();
  assert.ok(winId);
  run(`UPDATE game_history SET datetime = '2026-01-02T10:00:00.000Z'`);
  // With no current game set, the date expected below has to come from the game that the win
  // points to.
  run('UPDATE game_settings SET current_game_history_id = NULL');
  for (const passId of ['sam', 'kim', null]) {
    assert.deepEqual(await ask('attribute-win', { winId, passId }), { success: true });
    assert.equal(playerOf(winId), passId);
  }
  // Moving the credit or taking it back leaves attendance alone: both rows remain although the
  // last round set the player to null.
  assert.deepEqual(rows('SELECT pass_id, datetime FROM attendance ORDER BY rowid'), [
    { pass_id: 'sam', datetime: '2026-01-02T10:00:00.000Z' },
    { pass_id: 'kim', datetime: '2026-01-02T10:00:00.000Z' },
  ]);
  assert.deepEqual(await ask('attribute-win', { winId: 'none' }), {
    success: false,
    error: 'That win no longer exists',
  });
});
