/*
 * Checks the deletion of games through the page request, from the preview counts to what is left
 * in the tables. Before each test a test database is opened and filled with an old game and a
 * current one, whose records are partly voided, so the numbers tell which rows count. The
 * handlers, the page and the `round-changed` listener are set up once and shared by the tests.
 */
import assert from 'node:assert/strict';
import { beforeEach, mock, test } from 'node:test';
import { openTestDatabase } from '../../test/support/database.ts';
import { openPage } from '../../test/support/page.ts';
import { row, rows, run } from '../database/index.ts';
import { on } from '../events.ts';
import { registerGame, storedGameId } from './index.ts';

registerGame();
const page = openPage();
const remove = (ids: string[], options?: { preview: boolean }) => page.ask('delete-game-history-entries', ids, options);
const left = (table: string) => rows<{ id: string }>(`SELECT id FROM ${table} ORDER BY id`).map(({ id }) => id);

let current: string;
const roundsOver: unknown[] = [];
on('round-changed', (over) => {
  roundsOver.push(over);
});

beforeEach(async () => {
  openTestDatabase();
  run("INSERT INTO playlists (id, name) VALUES ('list', 'Eighties')");
  run("INSERT INTO game_history (id, datetime, playlistId) VALUES ('old', '2026-01-02T20:00:00.000Z', 'list')");
  // Recording through the page, not by an INSERT, also stores the id as the current game, which
  // `includesCurrent` and `storedGameId` depend on.
  current = (await page.ask('record-game-history', 'list')).id;
  assert.equal((await page.ask('record-game-history', 'list')).id, current, 'the second start joins the first');

  run(
    `INSERT INTO player_passes (id, code, display_name, created_at, updated_at) VALUES ('sam', 'AAAAAA', 'Sam', '', '')`,
  );
  const attendance = (id: string, game: string, pass: string, voided: string | null = null) =>
    run(
      "INSERT INTO attendance (id, pass_id, game_history_id, datetime, created_at, voided_at) VALUES (?, ?, ?, '', '', ?)",
      id,
      pass,
      game,
      voided,
    );
  // Of these five rows, three count for the current game: `taken back` is voided and `elsewhere`
  // belongs to `old`. The three come from two passes, `sam` and `nobody`, so a preview says 3
  // attendances and 2 players.
  attendance('played', current, 'sam');
  attendance('played again', current, 'sam');
  attendance('taken back', current, 'sam', 'earlier');
  attendance('of a Pass that is gone', current, 'nobody');
  attendance('elsewhere', 'old', 'sam');
  run("INSERT INTO wins (id, game_history_id, datetime, created_at) VALUES ('paper win', ?, '', '')", current);
  run("INSERT INTO paper_card_claims VALUES ('held', 'sam', ?, 'list', 7, '', NULL)", current);
  run("INSERT INTO paper_card_claims VALUES ('released', 'sam', ?, 'list', 8, '', 'earlier')", current);
});

test('a preview counts what a deletion takes, and takes nothing', async () => {
  const counts = { success: true, attendance: 3, wins: 1, cardClaims: 1, players: 2, includesCurrent: true };
  assert.deepEqual(await remove([current], { preview: true }), counts);
  assert.equal(left('attendance').length, 5);
  assert.deepEqual(await remove([current]), counts);
  // An empty list is answered by the handler itself, so `includesCurrent` is absent here.
  assert.deepEqual(await remove([]), { success: true, attendance: 0, wins: 0, cardClaims: 0, players: 0 });
});

test('a deleted game leaves the history, and what the server may hold of it is taken back', async () => {
  // The listener outlives each test, and an earlier deletion of a current game has left its entry
  // in the array.
  roundsOver.length = 0;
  await remove([current]);
  assert.deepEqual(roundsOver, ['game-deleted']);
  assert.deepEqual(left('game_history'), ['old']);
  assert.deepEqual(left('attendance'), ['elsewhere']);
  assert.deepEqual([...left('wins'), ...left('paper_card_claims')], []);
  assert.equal(storedGameId(), null);

  const queued = rows<{ entity: string; payload: string }>('SELECT entity, payload FROM sync_outbox ORDER BY rowid');
  const retractions = queued.map(({ entity, payload }) => {
    const { id, pass_code, voided_at } = JSON.parse(payload);
    return [entity, id, pass_code, typeof voided_at];
  });
  // Live records are queued with a `voided_at`. The voided attendance is not queued again, nor is
  // the one whose pass has no row.
  assert.deepEqual(retractions, [
    ['attendance', 'played', 'AAAAAA', 'string'],
    ['attendance', 'played again', 'AAAAAA', 'string'],
    ['wins', 'paper win', null, 'string'],
  ]);
});

test('a deletion that fails half way has deleted nothing', async () => {
  // The game row is deleted after its records, so this trigger fails the transaction when the
  // records are already removed. Only a rollback can bring them back.
  run("CREATE TRIGGER refuse BEFORE DELETE ON game_history BEGIN SELECT RAISE(ABORT, 'locked away'); END");
  const log = mock.method(console, 'error', () => {});
  assert.deepEqual(await remove([current]), { success: false, error: 'locked away' });
  log.mock.restore();
  assert.equal(storedGameId(), current);
  // Four of the five attendances were live before: all but `taken back`.
  assert.deepEqual(row('SELECT count(*) AS live FROM attendance WHERE voided_at IS NULL'), { live: 4 });
  assert.deepEqual(left('sync_outbox'), []);
});
