/*
 * Checks that a playlist is deleted together with its songs, cards and games, that a loaded one is
 * refused, and that a failure half way leaves all of it in place. Each test starts with one
 * playlist of two songs and adds the games and records it needs.
 */
import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';
import { openTestDatabase } from '../../test/support/database.ts';
import { openPage } from '../../test/support/page.ts';
import { insertRow, row, run } from '../database/index.ts';
import { registerGame } from './index.ts';

registerGame();
const page = openPage();
const id = 'hits';

beforeEach(() => {
  openTestDatabase();
  insertRow('playlists', { id, name: 'Hits' });
  for (const song of ['a', 'b']) {
    insertRow('videos', { id: song, filename: song, title: song });
    insertRow('playlist_videos', { id: song, playlistId: id, videoId: song });
  }
});

test('a playlist goes with its games, but not while it is loaded', async () => {
  const nothing = { cards: 0, attendance: 0, wins: 0, cardClaims: 0, players: 0 };
  // Without games the answer has no `includesCurrent`, since `deleteGameHistory` is not asked.
  // With a game, as below, the field is there, and false because that game is not the stored
  // current one.
  assert.deepEqual(await page.ask('delete-playlist', id, { preview: true }), { success: true, games: 0, ...nothing });
  run("INSERT INTO game_history (id, datetime, playlistId) VALUES ('game', '', ?)", id);
  run("INSERT INTO attendance (id, pass_id, datetime, created_at, game_history_id) VALUES ('x', 'p', '', '', 'game')");
  insertRow('cards', { id: 'card', playlistId: id, grid: '[]', cardNumber: 1 });
  const counts = { ...nothing, cards: 1, attendance: 1, players: 1, includesCurrent: false };
  assert.deepEqual(await page.ask('delete-playlist', id, { preview: true }), { success: true, games: 1, ...counts });

  run('DELETE FROM game_settings');
  run('INSERT INTO game_settings (current_playlist_id) VALUES (?)', id);
  // A loaded playlist refuses the preview as well as the deletion.
  for (const options of [{ preview: true }, undefined]) {
    const answer = await page.ask('delete-playlist', id, options);
    assert.match(answer.success ? '' : answer.message, /^This playlist is loaded on Play Game\./);
  }
  run('UPDATE game_settings SET current_playlist_id = NULL');
  assert.deepEqual(await page.ask('delete-playlist', id), { success: true });
  for (const table of ['playlists', 'playlist_videos', 'game_history', 'attendance']) {
    assert.equal(row(`SELECT 1 FROM ${table}`), undefined);
  }
});

test('a playlist that a full disk keeps stays whole, and the host is told', async (context) => {
  context.mock.method(console, 'error', () => {});
  run("INSERT INTO game_history (id, datetime, playlistId) VALUES ('game', '', ?)", id);
  run(
    "INSERT INTO wins (id, datetime, created_at, game_history_id, venue_name) VALUES ('x', '', '', 'game', ?)",
    'x'.repeat(100_000),
  );
  // The database may not grow beyond the pages it has now, so a deletion that must write more than
  // fits in them fails as on a full disk. The long venue name makes the win a large record.
  row(`PRAGMA max_page_count = ${row<{ page_count: number }>('PRAGMA page_count')?.page_count}`);
  assert.deepEqual(await page.ask('delete-playlist', id), {
    success: false,
    message: 'The disk is full. Free some space on it.',
  });
  // Songs and win are both still there, so the failure has undone the whole deletion and not just
  // its last step.
  assert.deepEqual(row('SELECT (SELECT count(*) FROM playlist_videos) AS songs, (SELECT count(*) FROM wins) AS wins'), {
    songs: 2,
    wins: 1,
  });
});
