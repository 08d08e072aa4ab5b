/*
 * Checks how games are recorded, updated, listed and exported, on a database with one playlist and
 * one venue. Their names are picked for the edge cases: the playlist's has quotes in it, and the
 * venue is renamed and deleted along the way.
 */
import assert from 'node:assert/strict';
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { beforeEach, test } from 'node:test';
import { openTestDatabase } from '../../test/support/database.ts';
import { testFolder } from '../../test/support/user-data.ts';
import { run } from '../database/index.ts';
import { exportHistory } from './export-history.ts';
import { createGameHistoryRow, getGame, updateGame } from './game-history.ts';

beforeEach(() => {
  openTestDatabase();
  run(`INSERT INTO playlists (id, name) VALUES ('list', 'The "80s"')`);
  run(
    `INSERT INTO venues (id, name, day_of_week, start_time, end_time) VALUES ('bar', 'The Bar', 5, '19:00', '23:00')`,
  );
});

const chooseVenue = (id: string | null) => run('UPDATE game_settings SET current_venue_id = ?', id);
/**
 * A new row is stamped with the present moment, so the time is overwritten to give the export a
 * known order and known text.
 */
const gameAt = (datetime: string) => {
  const id = createGameHistoryRow('list');
  run('UPDATE game_history SET datetime = ? WHERE id = ?', datetime, id);
  return id;
};

test('a game keeps its venue, under its present name while there is one', () => {
  const without = createGameHistoryRow('list');
  chooseVenue('bar');
  const game = createGameHistoryRow('list');
  const venueOf = (id: string) => {
    const { venueName, venueDeleted } = getGame(id) ?? {};
    return [venueName, venueDeleted];
  };
  // A game recorded with no venue chosen has no name to show, but that does not make its venue a
  // deleted one.
  assert.deepEqual(venueOf(without), [null, 0]);
  run("UPDATE venues SET name = 'The New Bar'");
  assert.deepEqual(venueOf(game), ['The New Bar', 0]);
  run('DELETE FROM venues');
  // With the venue's row gone, the name stored when the game was recorded is shown again, not the
  // later one.
  assert.deepEqual(venueOf(game), ['The Bar', 1]);
});

test('only columns of a game can be written, and the total follows the counts', (context) => {
  const id = createGameHistoryRow('list');
  // The steps build on one row. Digital 3 gives 3; paper 5 gives 3 + 5 = 8, and the 99 sent along
  // is overwritten; a total sent alone stays 9; names that are no writable columns change nothing;
  // paper null counts as 0, which leaves 3.
  const steps: [updates: Record<string, unknown>, total: number, updated?: 0][] = [
    [{ players_digital: 3 }, 3],
    [{ players_paper: 5, players_total: 99 }, 8],
    [{ players_total: 9 }, 9],
    [{ id: 'other', 'players_paper = 1 --': 1, constructor: 1 }, 9, 0],
    [{ players_paper: null }, 3],
  ];
  for (const [updates, total, updated] of steps) {
    assert.deepEqual(updateGame(id, updates), { success: true, ...(updated === 0 && { updated }) });
    assert.equal(getGame(id)?.players_total, total, JSON.stringify(updates));
  }
  context.mock.method(console, 'error', () => {});
  // A playlist that does not exist makes the write fail, and the failure is returned, not thrown.
  assert.equal(updateGame(id, { playlistId: 'no such list' }).success, false);
});

test('the export holds the chosen games, newest first', async () => {
  const first = gameAt('2026-01-02T20:00:00.000Z');
  const second = gameAt('2026-01-09T20:00:00.000Z');
  // A name that starts like a formula has to reach the file as text, which the apostrophe before
  // it in the expected row shows.
  run('UPDATE game_history SET venue_name = ? WHERE id = ?', '=HYPERLINK("http://x.example")', second);
  const file = join(testFolder, 'history.csv');
  const proposed: (string | undefined)[] = [];
  const answers = [
    await exportHistory({ isAll: false, selectedIds: [] }, async () => file),
    await exportHistory({ selectedIds: ['gone'] }, async () => file),
    await exportHistory({ isAll: true }, async () => null),
    await exportHistory({ selectedIds: [first, 'gone', second] }, async ({ defaultPath }) => {
      proposed.push(defaultPath);
      return file;
    }),
  ];
  assert.deepEqual(answers, [
    { success: false, error: 'No entries selected' },
    { success: false, error: 'No data to export' },
    { success: false, canceled: true },
    { success: true, path: file },
  ]);
  // One proposed name is expected, and the anchors would not match if the chooser had added a
  // second.
  assert.match(proposed.join(), /^game_history_\d{4}-\d\d-\d\d\.csv$/);
  // The newer game comes first although it was selected last, and the unknown id `gone` leaves no
  // row. Quotes inside a cell are doubled, and a missing venue is an empty cell.
  assert.equal(
    readFileSync(file, 'utf8'),
    `id,datetime,playlistId,playlistName,venueName,players_digital,players_paper,players_total
"${second}","2026-01-09T20:00:00.000Z","list","The ""80s""","'=HYPERLINK(""http://x.example"")","0","0","0"
"${first}","2026-01-02T20:00:00.000Z","list","The ""80s""","","0","0","0"`,
  );
});
