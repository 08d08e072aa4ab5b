/*
 * Checks that the start brings an old database file up to the present columns. The test notes the
 * columns of a new file, takes the added ones out again over a connection of its own, and starts
 * once more. Then it compares the column names and looks at the values that the existing rows
 * received.
 */
import assert from 'node:assert/strict';
import { DatabaseSync } from 'node:sqlite';
import { test } from 'node:test';
import { openTestDatabase, startQuietly } from '../../test/support/database.ts';
import { additions } from './columns.ts';
import { closeConnection, row, rows, run } from './connection.ts';
import { dbPath } from './start.ts';

test('a file from before every added column gets them all, and its rows the defaults of that time', () => {
  openTestDatabase();
  run("INSERT INTO videos (id, filename, title) VALUES ('song', 'Song.mp4', 'Song')");
  run("INSERT INTO current_queue (id, videoId, title, artist, fullVideoPath) VALUES ('q', 'song', 'x', 'x', 'x')");
  run("INSERT INTO playlists (id, name) VALUES ('list', 'Eighties')");
  run("INSERT INTO game_history (id, datetime, playlistId) VALUES ('game', '2020-01-01T20:00:00.000Z', 'list')");
  const columns = () =>
    rows<{ at: string }>(`
      SELECT t.name || '.' || c.name AS at FROM sqlite_schema t, pragma_table_info(t.name) c WHERE t.type = 'table'
    `)
      .map(({ at }) => at)
      .sort();
  const newest = columns();
  // The run's connection has to let go of the file before another one rebuilds its tables.
  closeConnection();

  // Files of that time were also written with texts in double quotes.
  const old = new DatabaseSync(dbPath, { enableDoubleQuotedStringLiterals: true, enableForeignKeyConstraints: false });
  old.exec('BEGIN');
  // SQLite refuses to drop a column that an index uses. Indexes without SQL text belong to PRIMARY
  // KEY or UNIQUE constraints and cannot be dropped, so they are left out.
  const indexes = old.prepare("SELECT name FROM sqlite_schema WHERE type = 'index' AND sql IS NOT NULL").all();
  for (const { name } of indexes) old.exec(`DROP INDEX ${name}`);
  old.exec(
    'DROP TABLE profiles; CREATE TABLE profiles (id TEXT PRIMARY KEY, businessName TEXT NOT NULL DEFAULT "Bar")',
  );
  old.exec("INSERT INTO profiles (id) VALUES ('host')");
  for (const [table, column] of additions) {
    // The profiles table was just created without its added columns, so there is nothing to drop
    // from it.
    if (table !== 'profiles') old.exec(`ALTER TABLE ${table} DROP COLUMN ${column}`);
  }
  old.exec('COMMIT');
  old.close();

  startQuietly();
  // Both lists are sorted, so this compares which columns exist, not their order within a table.
  assert.deepEqual(columns(), newest);
  assert.partialDeepStrictEqual(row('SELECT * FROM videos'), {
    is_demo: 0,
    folder: '',
    updatedAt: null,
    eqGains: '[]',
  });
  // The row was inserted with the title 'x'. Dropping the column lost that text, so the added
  // column shows its default.
  assert.partialDeepStrictEqual(row('SELECT * FROM current_queue'), { title: 'Unknown Title', fullVideoPath: '' });
  assert.partialDeepStrictEqual(row('SELECT * FROM game_history'), { players_total: 0, venue_id: null });
  assert.partialDeepStrictEqual(row('SELECT * FROM profiles'), { id: 'host', businessName: 'Bar', email: null });
  assert.partialDeepStrictEqual(row('SELECT * FROM game_settings'), {
    digital_auto_mark_delay_seconds: 0,
    digital_game_max_cards: 2,
    clip_seconds: 30,
  });
});
