/** A set-up in which no column keeps its default, so that whatever a transfer drops or mixes up shows. */

import { CONFIGURATION_SECTIONS } from '../../lib/transfer/configuration-file.ts';
import { rows, run, type SQLInputValue, transaction } from '../../main/database/index.ts';
import { library } from './media-library.ts';

/**
 * Column names with their values. A column listed with null counts as given and stays null; one
 * that is left out gets a generated value.
 */
type Values = Readonly<Record<string, SQLInputValue>>;

const GRID = JSON.stringify([[{ id: 'song', title: 'Song', artist: 'Band' }]]);

/** The rows whose values must fit each other or a rule; every other column gets a value of its own. */
const ROWS: Readonly<Record<string, readonly Values[]>> = {
  videos: [
    { id: 'song', filename: 'song.mp4', folder: '80s', is_demo: 0, duration: 200 },
    { id: 'demo', filename: 'demo.mp4', folder: '', thumbnail: null, duration: 200 },
    { id: 'other', filename: 'other.mp4', folder: '', is_demo: 0, thumbnail: null },
  ],
  playlists: [{ id: 'playlist', name: 'Friday' }],
  playlist_videos: [
    { playlistId: 'playlist', videoId: 'song', startTime: 12.5 },
    { playlistId: 'playlist', videoId: 'demo' },
    { playlistId: 'playlist', videoId: 'song', startTime: 0 },
  ],
  cards: [
    { playlistId: 'playlist', grid: GRID, cardNumber: 1 },
    { playlistId: 'playlist', grid: GRID, cardNumber: 2 },
  ],
  game_history: [{ id: 'game', playlistId: 'playlist', venue_id: 'venue' }],
  venues: [
    { id: 'venue', day_of_week: 5, start_time: '19:00', end_time: '23:30', start_date: '2026-01-02', end_date: null },
  ],
  general_settings: [{ file_library_directory: library }],
  game_settings: [
    {
      current_playlist_id: 'playlist',
      current_venue_id: 'venue',
      digital_auto_accept_until: 'songs',
      paper_cards_from: 50,
    },
  ],
  attendance: [{ pass_id: 'pass', game_history_id: 'game', voided_at: null }],
  wins: [{ pass_id: 'pass', game_history_id: 'game', voided_at: null }],
  paper_card_claims: [{ pass_id: 'pass', game_history_id: 'game', released_at: null }],
  player_passes: [{ id: 'pass', email: 'player@example.org' }],
};

/**
 * One column as SQLite describes it. `usual` is the default as SQL text, or null where the column
 * has none.
 */
interface Column {
  name: string;
  type: string;
  usual: string | null;
}

/**
 * Text names its column, row and table, such as "title 0 of videos", so that a swapped value can
 * be traced. Numbers move off their default: 0 becomes 1, 5 becomes 6, no default gives 1, and 1
 * becomes 0, which keeps an on/off column within its two values.
 */
const valueFor = ({ name, type, usual }: Column, table: string, index: number): SQLInputValue => {
  if (type === 'TEXT' || type === 'DATETIME') return `${name} ${index} of ${table}`;
  const number = Number(usual ?? 0);
  return number === 1 ? 0 : number + 1;
};

const insert = (table: string, values: Values, index: number) => {
  // Integer primary keys are left out, so SQLite numbers those rows itself. Text keys stay in and
  // need a value like any other column.
  const columns = rows<Column>(
    "SELECT name, type, dflt_value AS usual FROM pragma_table_info(?) WHERE NOT (pk AND type = 'INTEGER')",
    table,
  );
  // Names cannot be bound as parameters, so they go into the text, while the values are bound in
  // the same column order. The test with `in` keeps a null from ROWS from being replaced by a
  // generated value.
  run(
    `INSERT INTO "${table}" (${columns.map(({ name }) => name).join(', ')}) VALUES (${columns.map(() => '?').join(', ')})`,
    ...columns.map((column) =>
      column.name in values ? (values[column.name] ?? null) : valueFor(column, table, index),
    ),
  );
};

/** Fills every table that travels with a configuration. */
export const fillEveryTable = () =>
  transaction(() => {
    // The section `card_themes` is skipped: its rows are neither deleted nor written.
    const tables = Object.keys(CONFIGURATION_SECTIONS).filter((name) => name !== 'card_themes');
    // Moves the foreign key checks to the commit, so that tables can be emptied and filled in any
    // order, even while a row points to one that comes later. SQLite drops the setting when the
    // transaction ends, so it has to be made inside it.
    run('PRAGMA defer_foreign_keys = ON');
    for (const table of tables) {
      run(`DELETE FROM "${table}"`);
      // A table without an entry in ROWS gets one row made up of generated values alone.
      for (const [index, values] of (ROWS[table] ?? [{}]).entries()) insert(table, values, index);
    }
    // Comes after the inserts, so this code replaces whatever they left in the column. It goes to
    // every venue, of which ROWS has one.
    run("UPDATE venues SET code = 'ABCDEFGH'");
  });

/** Every row of every table, or of those named. */
export const contents = (
  tables = rows<{ name: string }>("SELECT name FROM sqlite_schema WHERE type = 'table'").map(({ name }) => name),
): Record<string, Record<string, unknown>[]> =>
  Object.fromEntries(tables.map((table) => [table, rows(`SELECT * FROM "${table}" ORDER BY rowid`)]));
