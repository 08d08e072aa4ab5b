/*
 * Brings the tables of an older database file up to date by adding the columns they lack. The list
 * holds the facts, one entry for each column, and the function applies a single entry, spread out
 * after the connection. It asks the file itself whether the column is there and keeps no record of
 * what was done, so going through the list again changes nothing that is already in place. A
 * failure is logged and ends with its entry, so a caller that loops over the list reaches the
 * entries after it.
 */
import type { DatabaseSync } from 'node:sqlite';
import { errorMessage } from '../../lib/common/error-message.ts';

/**
 * The definition is the SQL that follows the column's name: ['cards', 'issued', 'INTEGER DEFAULT
 * 0', 'quiet'] becomes ALTER TABLE cards ADD COLUMN issued INTEGER DEFAULT 0. The last element may
 * be left out and only decides about log lines, never about the change itself.
 */
type Addition = readonly [table: string, column: string, definition: string, quiet?: 'quiet'];

/**
 * Every column that some released version lacked, oldest first. A new file gets its columns in the order of `tables.sql`
 * and then of this list, and exports write them in that order: a new column goes to the end, and none is ever changed,
 * moved or removed. Where a default differs from the one in `tables.sql`, older files keep it.
 */
export const additions: readonly Addition[] = [
  ['venues', 'start_date', 'TEXT'],
  ['venues', 'end_date', 'TEXT'],
  ['venues', 'code', 'TEXT'],
  ['help_messages', 'answered', 'INTEGER NOT NULL DEFAULT 1'],
  ['game_history', 'venue_id', 'TEXT'],
  ['game_history', 'venue_name', 'TEXT'],
  ['game_settings', 'current_venue_id', 'TEXT'],
  ['profiles', 'organisation_id', 'TEXT'],
  ['players', 'pass_id', 'TEXT'],
  ['general_settings', 'player_identity_enabled', 'INTEGER NOT NULL DEFAULT 0'],
  ['general_settings', 'badges_resynced_at', 'TEXT'],
  ['videos', 'is_demo', 'INTEGER NOT NULL DEFAULT 0'],
  ['videos', 'folder', "TEXT NOT NULL DEFAULT ''"],
  ['playlists', 'is_demo', 'INTEGER NOT NULL DEFAULT 0'],
  ['general_settings', 'demo_night_dismissed', 'INTEGER NOT NULL DEFAULT 0'],
  ['general_settings', 'venue_display', 'TEXT'],
  ['attendance', 'gig_date', 'TEXT'],
  ['attendance', 'voided_at', 'TEXT'],
  ['wins', 'gig_date', 'TEXT'],
  ['wins', 'voided_at', 'TEXT'],
  ['game_settings', 'current_game_history_id', 'TEXT'],
  ['badges', 'push_enabled', 'INTEGER NOT NULL DEFAULT 0'],
  ['badges', 'push_message', 'TEXT'],
  ['winning_patterns', 'custom_pattern_id', 'TEXT'],
  ['game_settings', 'custom_pattern_id', 'TEXT'],
  ['sound_effects', 'show_in_bar', 'INTEGER NOT NULL DEFAULT 1'],
  ['general_settings', 'disablegpu', 'INTEGER DEFAULT 0', 'quiet'],
  ['general_settings', 'autosyncvideos', 'INTEGER DEFAULT 0', 'quiet'],
  ['game_settings', 'background_color', "TEXT DEFAULT '000000'", 'quiet'],
  ['game_settings', 'playlist_color', "TEXT DEFAULT 'ffffff'", 'quiet'],
  ['game_settings', 'text_color', "TEXT DEFAULT 'ffffff'", 'quiet'],
  ['game_settings', 'logo_image', 'TEXT', 'quiet'],
  ['game_history', 'players_digital', 'INTEGER DEFAULT 0', 'quiet'],
  ['game_history', 'players_paper', 'INTEGER DEFAULT 0', 'quiet'],
  ['game_history', 'players_total', 'INTEGER DEFAULT 0', 'quiet'],
  ['videos', 'eqGains', "TEXT DEFAULT '[]'", 'quiet'],
  ['cards', 'issued', 'INTEGER DEFAULT 0', 'quiet'],
  ['game_settings', 'digital_auto_mark', 'INTEGER DEFAULT 1', 'quiet'],
  ['game_settings', 'digital_auto_mark_delay_seconds', 'INTEGER DEFAULT 0', 'quiet'],
  ['game_settings', 'digital_game_max_cards', 'INTEGER DEFAULT 2', 'quiet'],
  ['game_settings', 'digital_game_default_cards', 'INTEGER DEFAULT 2', 'quiet'],
  ['game_settings', 'show_bingo_alert', 'INTEGER DEFAULT 0', 'quiet'],
  ['game_settings', 'review_link', 'TEXT', 'quiet'],
  ['profiles', 'firstName', 'TEXT', 'quiet'],
  ['profiles', 'lastName', 'TEXT', 'quiet'],
  ['playlists', 'grid_size', 'INTEGER DEFAULT 4'],
  ['playlists', 'has_free_space', 'INTEGER DEFAULT 0'],
  ['game_settings', 'grid_size', 'INTEGER DEFAULT 4'],
  ['game_settings', 'has_free_space', 'INTEGER DEFAULT 0'],
  ['game_settings', 'winning_pattern_grid_size', 'INTEGER DEFAULT 4'],
  ['game_settings', 'winning_pattern_has_free_space', 'INTEGER DEFAULT 0'],
  ['game_settings', 'digital_show_next_required', 'INTEGER DEFAULT 1'],
  ['game_settings', 'digital_transport', 'TEXT'],
  ['game_settings', 'digital_auto_accept', 'INTEGER DEFAULT 0'],
  ['game_settings', 'digital_auto_accept_until', "TEXT DEFAULT 'game_start'"],
  ['game_settings', 'digital_auto_accept_songs', 'INTEGER DEFAULT 10'],
  ['game_settings', 'paper_cards_from', 'INTEGER'],
  ['game_settings', 'bingo_indicator_paper', 'INTEGER DEFAULT 1'],
  ['game_settings', 'clip_mode_enabled', 'INTEGER NOT NULL DEFAULT 0'],
  ['game_settings', 'clip_seconds', 'INTEGER NOT NULL DEFAULT 30'],
  ['custom_patterns', 'grid_size', 'INTEGER DEFAULT 4'],
  ['players', 'deviceId', 'TEXT'],
  ['custom_patterns', 'has_free_space', 'INTEGER DEFAULT 0'],
  ['videos', 'updatedAt', 'TEXT'],
  ['playlists', 'cardsGeneratedAt', 'TEXT'],
  ['playlists', 'staleWarningDismissedAt', 'TEXT'],
  ['playlists', 'pdfExportedAt', 'TEXT'],
  ['profiles', 'deviceId', 'TEXT', 'quiet'],
  ['profiles', 'email', 'TEXT', 'quiet'],
  ['current_queue', 'title', "TEXT NOT NULL DEFAULT 'Unknown Title'", 'quiet'],
  ['current_queue', 'artist', "TEXT NOT NULL DEFAULT 'Unknown Artist'", 'quiet'],
  ['current_queue', 'fullVideoPath', "TEXT NOT NULL DEFAULT ''", 'quiet'],
  ['current_queue', 'startTime', 'REAL DEFAULT 0', 'quiet'],
];

/**
 * Adds a column that an older file lacks; existing rows take its default. Never throws: a start that goes on with a
 * column missing serves the host better than one that ends, and the next start tries again.
 */
export const addColumnIfMissing = (db: DatabaseSync, ...[table, column, definition, quiet]: Addition) => {
  try {
    const present = db.prepare('SELECT 1 FROM pragma_table_info(?) WHERE name = ?').get(table, column);
    // Names and definitions cannot be bound as values, so they become part of the statement; they
    // must come from fixed text such as the list above. SQLite refuses to add a NOT NULL column
    // without a default to a table that has rows, which is why each NOT NULL entry in the list
    // carries one. An added column goes behind the existing ones, so the order of the calls
    // decides the order in the table.
    if (!present) db.exec(`ALTER TABLE ${table} ADD COLUMN ${column} ${definition}`);
    // Silences both messages below, the one for an added column and the one for a column already
    // present. An error still reaches the log, because the catch does not look at this mark.
    if (quiet) return;
    console.log(
      present ? `Column '${column}' already exists in '${table}' – skipping` : `Added column '${column}' to '${table}'`,
    );
  } catch (error) {
    // Names the column and the table, since the error is not passed on and this line is the only
    // trace of the failure.
    console.error(`Failed to add column '${column}' to '${table}':`, errorMessage(error));
  }
};
