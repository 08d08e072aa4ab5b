/*
 * Turns one row of an imported file into the column values to store. A table of rules names the
 * columns and gives each a small function; the reader walks those rules and not the row, so a key
 * without a rule is dropped, and a column that the row lacks still appears in the result. Each
 * function is handed the value, the whole row and the caller's time, which lets a default depend
 * on a neighbouring column. Nothing here touches a database.
 */
import { randomUUID } from 'node:crypto';
import { GAME_SETTING_READINGS } from '../common/game/setting-values.ts';
import { SONG_DETAILS } from '../library/song-columns.ts';
import type { Row } from './configuration-file.ts';

/** How one value of a row is read from a file; the time of the import stands in for a missing stamp. */
type Reading = (value: unknown, row: Row, now: string) => unknown;

/**
 * A missing key gives undefined, which becomes an explicit null. Zero, false and empty text pass
 * unchanged, because ?? reacts to null and undefined alone.
 */
const asStored: Reading = (value) => value ?? null;
/**
 * Builds a reading whose fallback replaces a missing key and an explicit null alike. A stored zero
 * survives: or(2) reads a multiplier of 0 as 0, and one of null as 2.
 */
const or =
  (fallback: unknown): Reading =>
  (value) =>
    value ?? fallback;
/**
 * A missing flag becomes 0, not null. This goes by JavaScript truth, so the text '0' would read as
 * 1.
 */
const byTruth: Reading = (value) => (value ? 1 : 0);
/**
 * The time comes from the caller, so a row that lacks both created_at and updated_at gets the same
 * value in both.
 */
const orNow: Reading = (value, _row, now) => value ?? now;
/**
 * Falls back to the row's own datetime, not to the time of the import, so an old attendance or win
 * without a stamp is not dated to today. With neither value it gives null.
 */
const orRowTime: Reading = (value, row) => value ?? row.datetime ?? null;

/**
 * A key serves three times: as the column's name, as the key looked up in the file's row, and as
 * the key in the result.
 */
export type Readings = Readonly<Record<string, Reading>>;

/**
 * The names must be parted by single spaces, as a doubled one would add a column with an empty
 * name. The special rules are spread last, so they replace the plain reading of a column named in
 * both places; a column named only among them is added as well.
 */
const read = (keys: string, special: Readings = {}): Readings => ({
  ...Object.fromEntries(keys.split(' ').map((key) => [key, asStored])),
  ...special,
});

/**
 * The columns that an import reads, table by table. A value the file lacks becomes NULL, never the column's default, unless
 * a rule here says otherwise. What a table holds beyond these belongs to the computer that wrote the file.
 */
const TABLE_READINGS = {
  genres: read('id name description'),
  tags: read('id name'),
  videos: read(`id ${SONG_DETAILS.join(' ')} eqGains updatedAt is_demo folder`, {
    eqGains: or('[]'),
    is_demo: byTruth,
  }),
  playlists: read(
    'id name createdAt updatedAt cardsUpdated isRandomized batchSize digital_game_code grid_size has_free_space cardsGeneratedAt pdfExportedAt staleWarningDismissedAt is_demo',
    { is_demo: byTruth },
  ),
  playlist_videos: read('id playlistId videoId startTime', { id: () => randomUUID() }),
  cards: read('id playlistId grid cardNumber'),
  game_history: read('id datetime playlistId players_digital players_paper players_total venue_id venue_name', {
    players_digital: or(0),
    players_paper: or(0),
    players_total: or(0),
  }),
  player_passes: read(
    'id code display_name email email_verified_at email_redacted org_id server_id created_at updated_at deleted_at',
    {
      // The inner parentheses let a stored flag win; only a missing one is worked out from the
      // address. Without a flag, a null or empty email gives 1 and a filled one gives 0, while a
      // stored 0 stays 0 even beside a null email.
      email_redacted: (value, row) => ((value ?? !row.email) ? 1 : 0),
      created_at: orNow,
      updated_at: orNow,
    },
  ),
  player_pass_devices: read('pass_id device_id first_seen_at last_seen_at'),
  paper_card_claims: read('id pass_id game_history_id playlist_id card_number claimed_at released_at'),
  player_consents: read('id pass_id org_id channel granted_at revoked_at', { channel: or('email') }),
  attendance: read(
    'id pass_id game_history_id datetime venue_id venue_code venue_name playlist_name gig_date source cards_played voided_at org_id created_at synced_at',
    { source: or('digital'), cards_played: or(1), created_at: orRowTime },
  ),
  wins: read(
    'id pass_id game_history_id datetime venue_id venue_name pattern_type custom_pattern_id card_number gig_date source voided_at org_id created_at synced_at',
    { source: or('digital'), created_at: orRowTime },
  ),
  competitions: read(
    'id name scope venue_id starts_on ends_on award_kind prize_description status org_id created_at updated_at',
    { scope: or('venue'), award_kind: or('points'), status: or('active'), created_at: orNow, updated_at: orNow },
  ),
  competition_rules: read('id competition_id event_type pattern_type custom_pattern_id points', { points: or(0) }),
  competition_multipliers: read('id competition_id on_date multiplier applies_to note', {
    multiplier: or(2),
    applies_to: or('all'),
  }),
  badges: read(
    'id name description icon colour scope venue_id metric pattern_filter rule_type threshold rank_limit window_kind window_days competition_id org_id status created_at updated_at push_enabled push_message',
    {
      icon: or('Award'),
      colour: or('84cc16'),
      scope: or('all_venues'),
      rule_type: or('threshold'),
      window_kind: or('all_time'),
      status: or('active'),
      created_at: orNow,
      updated_at: orNow,
      push_enabled: byTruth,
    },
  ),
  player_badges: read('id pass_id badge_id awarded_at org_id'),
  preEventPromos: read('id name filePath autoPlay autoLoop'),
  sound_effects: read('id title filename show_in_bar', { show_in_bar: (value) => ((value ?? true) ? 1 : 0) }),
  venues: read('id name day_of_week start_time end_time start_date end_date code'),
  display_settings: read(
    'video_font_size video_font_color video_background_color video_opacity broadcast_game_font_color broadcast_game_font_size broadcast_game_background_color broadcast_game_background_opacity broadcast_title_font_color broadcast_title_font_size broadcast_title_background_color broadcast_title_background_opacity played_header played_font_size played_font_color played_background_color played_background_opacity played_header_margin played_artist_title_margin played_scroll_rate',
  ),
  general_settings: read(
    'file_library_directory winner_video_file winner_audio_file no_bingo_audio_file no_bingo_image_file game_over_video_file game_over_audio_file logo_image_file music_image_file overlay_image_file disablegpu autosyncvideos player_identity_enabled',
    { disablegpu: or(0), autosyncvideos: or(0), player_identity_enabled: or(0) },
  ),
  game_settings: read(
    'display_game_name display_game_name_location display_artist_and_title display_artist_and_title_location display_artist_option display_artist_title_after_delay display_artist_title_delay display_winning_pattern display_winning_pattern_location display_song_review display_song_review_direction fade_in_fade_out sound_effects sound_effect_id sound_effect_volume auto_shuffle_playlist winning_pattern_type current_playlist_id digital_auto_mark_delay_seconds digital_auto_mark digital_game_max_cards digital_game_default_cards show_bingo_alert review_link logo_image custom_pattern_id background_color playlist_color text_color grid_size winning_pattern_grid_size has_free_space winning_pattern_has_free_space current_venue_id digital_show_next_required digital_auto_accept digital_auto_accept_until digital_auto_accept_songs paper_cards_from bingo_indicator_paper clip_mode_enabled clip_seconds',
    {
      background_color: or('000000'),
      playlist_color: or('ffffff'),
      text_color: or('ffffff'),
      grid_size: or(4),
      winning_pattern_grid_size: or(4),
      has_free_space: or(0),
      winning_pattern_has_free_space: or(0),
      digital_show_next_required: or(1),
      ...GAME_SETTING_READINGS,
    },
  ),
  winning_patterns: read('pattern_type pattern custom_pattern_id'),
  custom_patterns: read('id name grid grid_size has_free_space created_at', {
    grid_size: or(4),
    has_free_space: or(0),
    created_at: orNow,
  }),
  card_generation_settings: read(
    'number_of_cards display_option header_text artist_font_color title_font_color header_font_color logo_image_file image_2_file',
  ),
} satisfies Record<string, Readings>;

/**
 * The exact table names, because satisfies checks the object above without widening it. Annotated
 * as a Record with string keys instead, this type would be plain string, and readRow would accept
 * a table that has no rules.
 */
export type ImportedTable = keyof typeof TABLE_READINGS;

/** The values of one row of a file, ready to be stored. */
export const readRow = (table: ImportedTable, row: Row, now: string): Record<string, unknown> =>
  Object.fromEntries(
    Object.entries<Reading>(TABLE_READINGS[table]).map(([column, reading]) => [column, reading(row[column], row, now)]),
  );
