/*
 * Checks what a start does to the database file as a whole: which tables, columns and first rows a
 * new file gets, that a start without its full schema ends without a connection, and that a start
 * with nothing to do changes nothing. The small helpers ask SQLite itself what is in the file, and
 * the list of columns is what they are compared with. Two tests close the connection first,
 * because they reach the file from outside through dbPath.
 */
import assert from 'node:assert/strict';
import { readFileSync } from 'node:fs';
import { DatabaseSync } from 'node:sqlite';
import { beforeEach, test } from 'node:test';
import { openTestDatabase, startQuietly } from '../../test/support/database.ts';
import { closeConnection, db, row, rows } from './connection.ts';
import { dbPath, initDB } from './start.ts';

beforeEach(openTestDatabase);

/**
 * Names that begin with sqlite_ belong to SQLite's own tables, which no statement of the schema
 * creates, so they are left out.
 */
const tables = () =>
  rows<{ name: string }>("SELECT name FROM sqlite_schema WHERE type = 'table' AND name NOT LIKE 'sqlite_%'").map(
    ({ name }) => name,
  );
const columnsOf = (table: string) =>
  rows<{ name: string }>('SELECT name FROM pragma_table_info(?)', table).map(({ name }) => name);
/**
 * A table's name cannot be bound in FROM, so it is put into the text; pass only names that come
 * from the schema or from the tests.
 */
const rowCount = (table: string) => row<{ n: number }>(`SELECT count(*) AS n FROM ${table}`)?.n;

/** What every version's backups, exports and imports rely on. */
const COLUMNS = {
  profiles: 'id businessName email firstName lastName deviceId organisation_id',
  profile_edits: 'name',
  auth_tokens: 'id authToken refreshToken',
  general_settings: `
    id file_library_directory winner_video_file winner_audio_file no_bingo_audio_file no_bingo_image_file
    game_over_video_file game_over_audio_file logo_image_file music_image_file overlay_image_file disablegpu
    autosyncvideos player_identity_enabled badges_resynced_at demo_night_dismissed venue_display
  `,
  display_settings: `
    id video_font_size video_font_color video_background_color video_opacity broadcast_game_font_color
    broadcast_game_font_size broadcast_game_background_color broadcast_game_background_opacity
    broadcast_title_font_color broadcast_title_font_size broadcast_title_background_color
    broadcast_title_background_opacity played_header played_font_size played_font_color played_background_color
    played_background_opacity played_header_margin played_artist_title_margin played_scroll_rate
  `,
  game_settings: `
    id display_game_name display_game_name_location display_artist_and_title display_artist_and_title_location
    display_artist_option display_artist_title_after_delay display_artist_title_delay display_winning_pattern
    display_winning_pattern_location display_song_review display_song_review_direction fade_in_fade_out sound_effects
    sound_effect_id sound_effect_volume auto_shuffle_playlist winning_pattern_type current_playlist_id
    current_venue_id digital_auto_mark_delay_seconds digital_auto_mark digital_game_max_cards
    digital_game_default_cards digital_show_next_required digital_auto_accept digital_auto_accept_until
    digital_auto_accept_songs show_bingo_alert review_link background_color playlist_color text_color logo_image
    custom_pattern_id current_game_history_id grid_size has_free_space winning_pattern_grid_size
    winning_pattern_has_free_space digital_transport paper_cards_from bingo_indicator_paper clip_mode_enabled
    clip_seconds
  `,
  card_generation_settings: `
    id number_of_cards display_option header_text artist_font artist_font_size artist_font_color title_font
    title_font_size title_font_color header_font header_font_size header_font_color logo_image_file image_2_file
  `,
  genres: 'id name description',
  tags: 'id name',
  videos: `
    id filename title duration artist genreIds tagIds thumbnail normalized compression gain eqGains is_demo folder
    updatedAt
  `,
  playlists: `
    id name createdAt updatedAt cardsUpdated isRandomized batchSize digital_game_code is_demo grid_size has_free_space
    cardsGeneratedAt staleWarningDismissedAt pdfExportedAt
  `,
  playlist_videos: 'id playlistId videoId startTime',
  cards: 'id playlistId grid cardNumber issued',
  preEventPromos: 'id name filePath autoPlay autoLoop',
  sound_effects: 'id title filename show_in_bar',
  winning_patterns: 'id pattern_type pattern custom_pattern_id',
  custom_patterns: 'id name grid created_at grid_size has_free_space',
  current_queue: 'id videoId title artist startTime fullVideoPath',
  played_videos: 'id videoId title artist startTime',
  digital_games: 'id playlistId gameCode maxCardsPerPlayer createdAt',
  players: 'id gameId name status requestedCards issuedCards pass_id deviceId',
  bingo_calls: 'id gameId playerId cardNumber timeCalled',
  game_history: 'id datetime playlistId players_digital players_paper players_total venue_id venue_name',
  venues: 'id name day_of_week start_time end_time start_date end_date code',
  help_threads: 'id title created_at updated_at',
  help_messages: 'id thread_id role content sources answered created_at',
  usage_milestones: 'name owner at detail sent_at',
  player_passes: `
    id code display_name email email_verified_at email_redacted org_id server_id created_at updated_at deleted_at
  `,
  player_pass_devices: 'pass_id device_id first_seen_at last_seen_at',
  player_consents: 'id pass_id org_id channel granted_at revoked_at',
  attendance: `
    id pass_id game_history_id datetime venue_id venue_code venue_name playlist_name gig_date source cards_played
    voided_at org_id created_at synced_at
  `,
  wins: `
    id pass_id game_history_id datetime venue_id venue_name pattern_type custom_pattern_id card_number gig_date source
    voided_at org_id created_at synced_at
  `,
  paper_card_claims: 'id pass_id game_history_id playlist_id card_number claimed_at released_at',
  competitions: `
    id name scope venue_id starts_on ends_on award_kind prize_description status org_id created_at updated_at
  `,
  competition_rules: 'id competition_id event_type pattern_type custom_pattern_id points',
  competition_multipliers: 'id competition_id on_date multiplier applies_to note',
  badges: `
    id name description icon colour scope venue_id metric pattern_filter rule_type threshold rank_limit window_kind
    window_days competition_id org_id status created_at updated_at push_enabled push_message
  `,
  player_badges: 'id pass_id badge_id awarded_at org_id',
  sync_outbox: 'id entity entity_id op payload created_at attempts next_attempt_at last_error synced_at',
  card_themes: 'id name format_version json created_at updated_at',
  card_theme_images: 'theme_id slot mime data version',
  card_theme_state: 'id default_print_id active_digital_id designer_themes_added',
  phone_logo: 'id source_key webp',
};

test('a new file holds every table with its columns in their order, and the first rows', () => {
  // Both sides are sorted because only the set of tables matters. A table that is new in the
  // schema fails here until it is listed in COLUMNS too.
  assert.deepEqual(tables().sort(), Object.keys(COLUMNS).sort());
  for (const [table, columns] of Object.entries(COLUMNS)) {
    // The lists may run over several lines: trim and the split at any white space turn them into
    // plain names. Unlike the tables, the columns are not sorted, since rows may be inserted by
    // position, as the repair tests do with game_history. The last argument names the table when
    // the comparison fails.
    assert.deepEqual(columnsOf(table), columns.trim().split(/\s+/), table);
  }
  // A count of 0 is falsy, so the tables with at least one row remain. general_settings is not
  // among them: settingsRow inserts its row when it is first asked for.
  const filled = tables().filter((table) => rowCount(table));
  assert.deepEqual(filled.sort(), [
    'card_generation_settings',
    'card_theme_state',
    'display_settings',
    'game_settings',
    'phone_logo',
    'profiles',
  ]);
  assert.equal(row<{ businessName: string }>('SELECT * FROM profiles')?.businessName, 'Your Business Name');
  // Both values are named in the seeding statement, so they hold whatever defaults the columns
  // have.
  assert.partialDeepStrictEqual(row('SELECT * FROM game_settings'), {
    sound_effect_volume: 1,
    digital_auto_mark_delay_seconds: 20,
  });
});

test('a start waits for its whole schema: a run without it would lose what the host enters', (context) => {
  closeConnection();
  // A second connection to the same file plays the other program.
  const other = new DatabaseSync(dbPath);
  // Closes the second connection even when an assertion below fails, so that its lock does not
  // outlive the test.
  context.after(() => other.close());
  // The DROP is committed by itself before the transaction begins, so the file really lacks a
  // table. BEGIN IMMEDIATE then takes the write lock at once, without waiting for a first write,
  // and the start cannot create the table.
  other.exec('DROP TABLE wins; BEGIN IMMEDIATE');
  context.mock.method(console, 'error', () => {});
  // If the start succeeded, initDB would answer undefined; the empty text in its place fails the
  // match. All calls here are synchronous, so the lock is held for as long as initDB tries.
  assert.match(initDB()?.why ?? '', /^Another program is using the database/);
  // A failed start closes its connection, so nothing can go on to write to a database with an
  // incomplete schema.
  assert.equal(db, undefined);
  // Gives the lock back. The next start finds the same file, still without its table, and can now
  // complete it.
  other.exec('COMMIT');
  startQuietly();
  // A table that was still missing would make the query throw, so 0 means that it is there and
  // empty.
  assert.equal(rowCount('wins'), 0);
});

// This holds every step of the start to looking before it writes. Updates therefore name only the
// rows that are wrong, such as cards with issued <> 0, and rows are seeded only where there are
// none. Even writing a value that is there already could change the file.
test('a second start leaves the file as it is, byte for byte', () => {
  closeConnection();
  const before = readFileSync(dbPath);
  startQuietly();
  // Closed again before the file is read, so that the comparison does not depend on what an open
  // connection still holds back.
  closeConnection();
  assert.ok(before.equals(readFileSync(dbPath)));
});
