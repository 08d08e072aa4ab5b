/*
 * Each test writes rows such as a crash or an older file could leave behind, starts the database
 * again with startQuietly and reads what became of them. No repair is called directly, so the
 * order of the steps at the start is tested along with the steps. Every test begins with a fresh
 * database that holds one playlist and one song.
 */
import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';
import { isVenueCode } from '../../lib/players/venue-code.ts';
import { openTestDatabase, startQuietly } from '../../test/support/database.ts';
import { db, row, rows, run } from './connection.ts';

beforeEach(() => {
  openTestDatabase();
  run("INSERT INTO playlists (id, name) VALUES ('list', 'Eighties')");
  run("INSERT INTO videos (id, filename, title) VALUES ('song', 'Song.mp4', 'Song')");
});

test('totals follow the counts again', () => {
  // Three totals, wrong, absent and right: 3 + 2 makes 5 where 3 was stored, 4 without a paper
  // count makes 4, and 1 + 1 is 2 already. The repair compares with IS NOT, since <> would pass
  // over the null total.
  const counts: [digital: number | null, paper: number | null, total: number | null, expected: number][] = [
    [3, 2, 3, 5],
    [4, null, null, 4],
    [1, 1, 2, 2],
  ];
  for (const [index, [digital, paper, total]] of counts.entries()) {
    run("INSERT INTO game_history VALUES (?, '', 'list', ?, ?, ?, NULL, NULL)", index, digital, paper, total);
  }
  startQuietly();
  assert.deepEqual(
    rows<{ players_total: number }>('SELECT players_total FROM game_history').map((game) => game.players_total),
    counts.map(([, , , expected]) => expected),
  );
});

test('every venue has a code of its own, and keeps it', () => {
  // Null and an empty text both count as having no code. The code that is there goes into the set
  // of taken ones before any is made.
  for (const [id, code] of ['AAAA2222', null, '', null].entries()) {
    run("INSERT INTO venues VALUES (?, 'Bar', 5, '19:00', '23:00', NULL, NULL, ?)", id, code);
  }
  startQuietly();
  const codes = rows<{ code: string }>('SELECT code FROM venues').map(({ code }) => code);
  assert.equal(codes[0], 'AAAA2222');
  assert.equal(new Set(codes).size, 4);
  assert.ok(codes.every(isVenueCode));
});

test('playlist rows that name no song go, the others stay', () => {
  // With foreign key checks off, a row that points to no video can be written. exec runs both
  // statements of the text.
  db?.exec("PRAGMA foreign_keys = OFF; INSERT INTO playlist_videos (id, playlistId, videoId) VALUES ('x', 'list', '')");
  run("INSERT INTO playlist_videos (id, playlistId, videoId) VALUES ('kept', 'list', 'song')");
  startQuietly();
  assert.deepEqual(rows('SELECT id FROM playlist_videos'), [{ id: 'kept' }]);
});

test('a song that was to start where it has ended plays from the beginning', () => {
  run("UPDATE videos SET duration = 180 WHERE id = 'song'");
  run("INSERT INTO videos (id, filename, title) VALUES ('unread', 'Unread.mp4', 'Unread')");
  // Song, stored start, expected start. With a duration of 180 a start at 179 still has something
  // to play, while 180 is the end and becomes 0. The song whose duration was never read keeps 500,
  // because there is nothing to compare it with.
  const starts = [
    ['song', 179, 179],
    ['song', 180, 0],
    ['unread', 500, 500],
  ] as const;
  for (const [index, [song, start]] of starts.entries()) {
    run(
      "INSERT INTO playlist_videos (id, playlistId, videoId, startTime) VALUES (?, 'list', ?, ?)",
      index,
      song,
      start,
    );
  }
  startQuietly();
  const now = rows<{ startTime: number }>('SELECT startTime FROM playlist_videos ORDER BY rowid');
  assert.deepEqual(
    now.map(({ startTime }) => startTime),
    starts.map(([, , expected]) => expected),
  );
});

test('a phone game that a crash cut off leaves its count, but neither players nor issued cards', () => {
  run("INSERT INTO cards (id, playlistId, grid, cardNumber, issued) VALUES ('card', 'list', '[]', 1, 1)");
  run("INSERT INTO digital_games (id, playlistId, gameCode) VALUES ('game', 'list', 'ABCD')");
  run("INSERT INTO players (id, gameId, name, status, requestedCards) VALUES ('player', 'game', 'Zoë', 'accepted', 1)");
  run("INSERT INTO game_history (id, datetime, playlistId) VALUES ('night', '', 'list')");
  // The count is written to the game that the settings name as current, so without this line the
  // night would get none.
  run("UPDATE game_settings SET current_game_history_id = 'night'");
  run("INSERT INTO bingo_calls VALUES ('call', 'game', 'player', 1, '')");
  startQuietly();
  // The one accepted player must be counted before the players are deleted: 1 phone and no paper
  // count make a total of 1. Clearing first would leave nothing to count.
  assert.deepEqual(
    row(`SELECT (SELECT count(*) FROM digital_games) AS games, (SELECT count(*) FROM players) AS players,
      (SELECT count(*) FROM bingo_calls) AS calls, (SELECT issued FROM cards) AS issued,
      (SELECT players_total FROM game_history) AS counted`),
    { games: 0, players: 0, calls: 0, issued: 0, counted: 1 },
  );
});

test('the two texts of the venue screen never share an edge; the artist and title give way', () => {
  // Stored name edge, stored artist and title edge, and where the latter ends up. Edges are
  // compared without regard to case, so 'Bottom' and 'bottom' clash. The name stays as stored,
  // even when it is null.
  const cases: [name: string | null, artistAndTitle: string | null, moved: string][] = [
    ['top', 'bottom', 'bottom'],
    ['top', 'top', 'bottom'],
    ['Bottom', 'bottom', 'top'],
    ['top', 'Bottom', 'bottom'],
    [null, null, 'bottom'],
  ];
  for (const [name, artistAndTitle, moved] of cases) {
    run(
      'UPDATE game_settings SET display_game_name_location = ?, display_artist_and_title_location = ?',
      name,
      artistAndTitle,
    );
    startQuietly();
    assert.partialDeepStrictEqual(row('SELECT * FROM game_settings'), {
      display_game_name_location: name,
      display_artist_and_title_location: moved,
    });
  }
});

test('this computer is known by the same id from the first start on', () => {
  const deviceId = () => row<{ deviceId: string }>('SELECT deviceId FROM profiles')?.deviceId;
  const first = deviceId();
  assert.ok(first);
  // With the stored id gone, the start has to work it out anew; a random one would differ from the
  // first.
  run('UPDATE profiles SET deviceId = NULL');
  startQuietly();
  assert.equal(deviceId(), first);
});

test("card fonts return to the system's, the host's own choices stay", () => {
  // One value that is a font setting and one that is not: only the first may be overwritten.
  run("UPDATE card_generation_settings SET title_font_size = 14, display_option = 'Title Only'");
  startQuietly();
  assert.partialDeepStrictEqual(row('SELECT * FROM card_generation_settings'), {
    title_font_size: 11,
    display_option: 'Title Only',
  });
});
