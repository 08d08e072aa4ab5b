/*
 * Saves settings through a page's request and reads the outcome from the answer and the database.
 * Before each test the database is opened anew with one playlist, which is loaded, and one venue,
 * which is not chosen. The last test copies the database files from inside a trigger, to see what
 * a process killed at that moment would leave on disk.
 */
import assert from 'node:assert/strict';
import { copyFileSync, existsSync } from 'node:fs';
import { DatabaseSync } from 'node:sqlite';
import { beforeEach, test } from 'node:test';
import { openTestDatabase } from '../../test/support/database.ts';
import { openPage } from '../../test/support/page.ts';
import { db, dbPath, row, run } from '../database/index.ts';
import { ensureCurrentGame, registerGame, storedGameId } from './index.ts';

registerGame();
const page = openPage();
const save = (changes: object) => page.ask('update-game-settings', changes);

beforeEach(() => {
  openTestDatabase();
  run(`INSERT INTO playlists (id, name) VALUES ('hits', 'Hits')`);
  run(
    `INSERT INTO venues (id, name, day_of_week, start_time, end_time) VALUES ('bar', 'The Bar', 5, '19:00', '23:00')`,
  );
  run(`UPDATE game_settings SET current_playlist_id = 'hits'`);
});

test('a save changes what the page names, and nothing that is not its own', async () => {
  const before = await page.ask('get-game-settings');
  assert.equal(before.digital_transport, 'relay');
  // The first three names are columns that pages may not write. 'fade = 1 --' is dropped because
  // the stored row has no such key.
  const foreign = { id: 7, digital_transport: 'tunnel', current_game_history_id: 'x', 'fade = 1 --': 1, __proto__: 1 };
  assert.deepEqual(await save({ ...foreign, review_link: 'https://x.example', clip_seconds: '12.4' }), {
    success: true,
  });
  // The text '12.4' is stored as the number 12; every other column must equal the row read before
  // the save.
  assert.deepEqual(await page.ask('get-game-settings'), {
    ...before,
    review_link: 'https://x.example',
    clip_seconds: 12,
  });

  // The refusal weighs the change together with the stored row: the 12 seconds kept above fall
  // short of the 20. It returns before any write, so the null for review_link has no effect
  // either.
  const refused = await save({ clip_mode_enabled: 1, review_link: null });
  assert.deepEqual(refused, {
    success: false,
    error: 'The clip length must be longer than the auto-mark delay (20 seconds).',
    field: 'clip_seconds',
  });
  assert.equal((await page.ask('get-game-settings')).review_link, 'https://x.example');
});

test('a game ends when another playlist is loaded or none, with its phone players counted', async () => {
  const game = ensureCurrentGame();
  run(`INSERT INTO digital_games (id, playlistId, gameCode) VALUES ('phones', 'hits', 'ABCD')`);
  run(`INSERT INTO players (id, gameId, name, status, requestedCards) VALUES ('sam', 'phones', 'Sam', 'accepted', 1)`);
  // Naming the playlist that is already loaded is no change, so the game keeps its id and only
  // takes on the new venue.
  await save({ current_playlist_id: 'hits', current_venue_id: 'bar' });
  assert.equal(storedGameId(), game);
  const played = () => row('SELECT venue_id, players_total FROM game_history');
  assert.deepEqual(played(), { venue_id: 'bar', players_total: 0 });

  // The game is finalised before its id is cleared, which counts Sam. Since the playlist changed
  // too, the venue is not stamped again.
  await save({ current_playlist_id: null, current_venue_id: null });
  assert.equal(storedGameId(), null);
  assert.deepEqual(played(), { venue_id: 'bar', players_total: 1 }, 'the game that ended stays where it was played');
});

/** What the file says after a kill that comes just before a change. */
const leftByKill = async (change: string, work: () => unknown, question: string) => {
  const killed = `${dbPath}.killed`;
  // The journal is copied along with the file because SQLite needs it to undo a transaction that
  // was cut short.
  const keep = () => {
    for (const file of ['', '-journal']) if (existsSync(dbPath + file)) copyFileSync(dbPath + file, killed + file);
    return null;
  };
  db?.function('keep', keep);
  db?.exec(`CREATE TEMP TRIGGER kill BEFORE ${change} BEGIN SELECT keep(); END`);
  await work();
  // Opening the copy lets SQLite roll back what was under way, so the answer holds committed work
  // only.
  const file = new DatabaseSync(killed);
  const left = { ...file.prepare(question).get() };
  file.close();
  return left;
};

test('a kill leaves no game that nobody plays, and no game at another venue than the one chosen', async () => {
  const games = 'SELECT count(*) AS games FROM game_history';
  assert.deepEqual(await leftByKill('UPDATE ON game_settings', ensureCurrentGame, games), { games: 0 });
  // The next call creates a trigger of the same name, which SQLite refuses while this one exists.
  run('DROP TRIGGER kill');
  const venues = 'SELECT current_venue_id AS chosen, venue_id AS played FROM game_settings, game_history';
  const correct = () => save({ current_venue_id: 'bar' });
  // The copy is made after game_settings took 'bar' but before the game did. Both read null
  // because the two updates share one transaction.
  assert.deepEqual(await leftByKill('UPDATE ON game_history', correct, venues), { chosen: null, played: null });
  assert.deepEqual(row(venues), { chosen: 'bar', played: 'bar' });
});
