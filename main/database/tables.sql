-- Every table of the application.
--
-- Runs at every start, on new files and on files of any older version. Names and column order are a contract: backups,
-- exports and imports of all versions rely on them. A new column is not written here but at the end of `columns.ts`,
-- which gives it to old and new files alike.

CREATE TABLE IF NOT EXISTS profiles (
  id TEXT PRIMARY KEY,
  businessName TEXT NOT NULL,
  email TEXT,
  firstName TEXT,
  lastName TEXT,
  deviceId TEXT UNIQUE,
  organisation_id TEXT
);

-- Columns of the profile that the host edited and the account server does not have yet.
CREATE TABLE IF NOT EXISTS profile_edits (
  name TEXT PRIMARY KEY
);

CREATE TABLE IF NOT EXISTS genres (
  id TEXT PRIMARY KEY,
  name TEXT NOT NULL,
  description TEXT
);

CREATE TABLE IF NOT EXISTS tags (
  id TEXT PRIMARY KEY,
  name TEXT NOT NULL
);

-- One song is one media file, found by its file name without regard to case. The index on that name is not unique: a
-- library from an older version may hold a name twice.
CREATE TABLE IF NOT EXISTS videos (
  id TEXT PRIMARY KEY,
  filename TEXT NOT NULL,
  title TEXT NOT NULL,
  duration REAL,
  artist TEXT,
  genreIds TEXT,
  tagIds TEXT,
  thumbnail TEXT,
  normalized INTEGER NOT NULL DEFAULT 0,
  compression REAL,
  gain REAL,
  eqGains TEXT DEFAULT '[]'
);

-- The grid is JSON: rows of cells {id, title, artist}. Only the ids carry meaning; the texts are copies of their time.
CREATE TABLE IF NOT EXISTS cards (
  id TEXT PRIMARY KEY,
  playlistId TEXT NOT NULL REFERENCES playlists (id) ON DELETE CASCADE,
  grid TEXT NOT NULL,
  cardNumber INTEGER
);

CREATE TABLE IF NOT EXISTS playlists (
  id TEXT PRIMARY KEY,
  name TEXT NOT NULL,
  createdAt TEXT,
  updatedAt TEXT,
  cardsUpdated INTEGER NOT NULL DEFAULT 0,
  isRandomized INTEGER NOT NULL DEFAULT 0,
  batchSize INTEGER,
  digital_game_code TEXT
);

-- A playlist's songs stand in the order their rows were inserted.
CREATE TABLE IF NOT EXISTS playlist_videos (
  id TEXT PRIMARY KEY,
  playlistId TEXT NOT NULL REFERENCES playlists (id) ON DELETE CASCADE,
  videoId TEXT NOT NULL REFERENCES videos (id) ON DELETE CASCADE,
  startTime REAL DEFAULT 0
);

CREATE TABLE IF NOT EXISTS preEventPromos (
  id TEXT PRIMARY KEY,
  name TEXT NOT NULL,
  filePath TEXT NOT NULL,
  autoPlay INTEGER NOT NULL,
  autoLoop INTEGER NOT NULL
);

CREATE TABLE IF NOT EXISTS sound_effects (
  id TEXT PRIMARY KEY,
  title TEXT NOT NULL,
  filename TEXT NOT NULL,
  show_in_bar INTEGER NOT NULL DEFAULT 1
);

-- A weekly night in local time; an end not later than the start runs past midnight. The code is unique by the way codes
-- are made, not by a constraint: another computer's venues can bring one that is taken.
CREATE TABLE IF NOT EXISTS venues (
  id TEXT PRIMARY KEY,
  name TEXT NOT NULL,
  day_of_week INTEGER NOT NULL,
  start_time TEXT NOT NULL,
  end_time TEXT NOT NULL,
  start_date TEXT,
  end_date TEXT,
  code TEXT
);

-- The four settings tables hold one row each. Readers take the first row; one that finds none inserts column defaults.
CREATE TABLE IF NOT EXISTS display_settings (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  video_font_size INTEGER DEFAULT 20,
  video_font_color TEXT DEFAULT 'ffffff',
  video_background_color TEXT DEFAULT '000000',
  video_opacity INTEGER DEFAULT 80,
  broadcast_game_font_color TEXT DEFAULT 'ffffff',
  broadcast_game_font_size INTEGER DEFAULT 30,
  broadcast_game_background_color TEXT DEFAULT '000000',
  broadcast_game_background_opacity INTEGER DEFAULT 80,
  broadcast_title_font_color TEXT DEFAULT 'ffffff',
  broadcast_title_font_size INTEGER DEFAULT 40,
  broadcast_title_background_color TEXT DEFAULT '000000',
  broadcast_title_background_opacity INTEGER DEFAULT 80,
  played_header TEXT DEFAULT 'Played so far...',
  played_font_size INTEGER DEFAULT 20,
  played_font_color TEXT DEFAULT 'ffffff',
  played_background_color TEXT DEFAULT '000000',
  played_background_opacity INTEGER DEFAULT 80,
  played_header_margin INTEGER DEFAULT 10,
  played_artist_title_margin INTEGER DEFAULT 5,
  played_scroll_rate INTEGER DEFAULT 50
);

CREATE TABLE IF NOT EXISTS general_settings (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  file_library_directory TEXT,
  winner_video_file TEXT,
  winner_audio_file TEXT,
  no_bingo_audio_file TEXT,
  no_bingo_image_file TEXT,
  game_over_video_file TEXT,
  game_over_audio_file TEXT,
  logo_image_file TEXT,
  music_image_file TEXT,
  overlay_image_file TEXT,
  disablegpu INTEGER DEFAULT 0,
  autosyncvideos INTEGER DEFAULT 0,
  player_identity_enabled INTEGER NOT NULL DEFAULT 0
);

CREATE TABLE IF NOT EXISTS game_settings (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  display_game_name INTEGER DEFAULT 1,
  display_game_name_location TEXT DEFAULT 'top',
  display_artist_and_title INTEGER DEFAULT 1,
  display_artist_and_title_location TEXT DEFAULT 'bottom',
  display_artist_option TEXT DEFAULT 'Title only',
  display_artist_title_after_delay INTEGER DEFAULT 1,
  display_artist_title_delay INTEGER DEFAULT 8,
  display_winning_pattern INTEGER DEFAULT 1,
  display_winning_pattern_location TEXT DEFAULT 'top left',
  display_song_review INTEGER DEFAULT 0,
  display_song_review_direction TEXT DEFAULT 'bottom to top',
  fade_in_fade_out INTEGER DEFAULT 2,
  sound_effects INTEGER DEFAULT 1,
  sound_effect_id TEXT,
  sound_effect_volume REAL,
  auto_shuffle_playlist INTEGER DEFAULT 1,
  winning_pattern_type TEXT DEFAULT 'horizontal',
  current_playlist_id TEXT,
  current_venue_id TEXT,
  digital_auto_mark_delay_seconds INTEGER DEFAULT 20,
  digital_auto_mark INTEGER DEFAULT 1,
  digital_game_max_cards INTEGER DEFAULT 2,
  digital_game_default_cards INTEGER DEFAULT 2,
  digital_show_next_required INTEGER DEFAULT 1,
  digital_auto_accept INTEGER DEFAULT 0,
  digital_auto_accept_until TEXT DEFAULT 'game_start',
  digital_auto_accept_songs INTEGER DEFAULT 10,
  show_bingo_alert INTEGER DEFAULT 0,
  review_link TEXT,
  background_color TEXT DEFAULT '000000',
  playlist_color TEXT DEFAULT 'ffffff',
  text_color TEXT DEFAULT 'ffffff',
  logo_image TEXT,
  custom_pattern_id TEXT
);

CREATE TABLE IF NOT EXISTS winning_patterns (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  pattern_type TEXT NOT NULL,
  pattern TEXT NOT NULL,
  custom_pattern_id TEXT
);

-- Played in the order the rows were inserted. A song cannot be deleted while it is queued.
CREATE TABLE IF NOT EXISTS current_queue (
  id TEXT PRIMARY KEY,
  videoId TEXT NOT NULL REFERENCES videos (id),
  title TEXT NOT NULL,
  artist TEXT NOT NULL,
  startTime REAL DEFAULT 0,
  fullVideoPath TEXT NOT NULL
);

CREATE TABLE IF NOT EXISTS played_videos (
  id TEXT PRIMARY KEY,
  videoId TEXT NOT NULL REFERENCES videos (id),
  title TEXT NOT NULL,
  artist TEXT NOT NULL,
  startTime REAL DEFAULT 0
);

CREATE TABLE IF NOT EXISTS card_generation_settings (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  number_of_cards INTEGER DEFAULT 100,
  display_option TEXT DEFAULT 'Artist - Title',
  header_text TEXT,
  artist_font TEXT DEFAULT 'Helvetica',
  artist_font_size INTEGER DEFAULT 11,
  artist_font_color TEXT DEFAULT '000000',
  title_font TEXT DEFAULT 'Helvetica',
  title_font_size INTEGER DEFAULT 11,
  title_font_color TEXT DEFAULT '000000',
  header_font TEXT DEFAULT 'Helvetica',
  header_font_size INTEGER DEFAULT 11,
  header_font_color TEXT DEFAULT '000000',
  logo_image_file TEXT,
  image_2_file TEXT
);

-- A running phone game with its players and their waiting calls. Nothing of it outlives the run.
CREATE TABLE IF NOT EXISTS digital_games (
  id TEXT PRIMARY KEY,
  playlistId TEXT NOT NULL,
  gameCode TEXT NOT NULL UNIQUE,
  maxCardsPerPlayer INTEGER DEFAULT 2,
  createdAt TEXT
);

CREATE TABLE IF NOT EXISTS players (
  id TEXT PRIMARY KEY,
  gameId TEXT NOT NULL REFERENCES digital_games (id) ON DELETE CASCADE,
  name TEXT NOT NULL,
  status TEXT DEFAULT 'pending',
  requestedCards INTEGER NOT NULL,
  issuedCards TEXT
);

-- players_total is players_digital + players_paper; every writer keeps it so.
CREATE TABLE IF NOT EXISTS game_history (
  id TEXT PRIMARY KEY,
  datetime TEXT NOT NULL,
  playlistId TEXT NOT NULL REFERENCES playlists (id) ON DELETE CASCADE,
  players_digital INTEGER DEFAULT 0,
  players_paper INTEGER DEFAULT 0,
  players_total INTEGER DEFAULT 0,
  venue_id TEXT,
  venue_name TEXT
);

CREATE TABLE IF NOT EXISTS custom_patterns (
  id TEXT PRIMARY KEY,
  name TEXT NOT NULL UNIQUE,
  grid TEXT NOT NULL,
  created_at DATETIME DEFAULT CURRENT_TIMESTAMP
);

-- Player records refer to games, venues and playlists by plain columns, without foreign keys: they outlive them and keep
-- their own copies of the names. What may have reached the account server is stamped as gone (voided_at,
-- revoked_at, deleted_at, released_at), because the outbox can only send rows.
--
-- A pass that came from another computer may lack its address, so any number of them can.
CREATE TABLE IF NOT EXISTS player_passes (
  id TEXT PRIMARY KEY,
  code TEXT NOT NULL UNIQUE,
  display_name TEXT NOT NULL,
  email TEXT,
  email_verified_at TEXT,
  email_redacted INTEGER NOT NULL DEFAULT 0,
  org_id TEXT,
  server_id TEXT,
  created_at TEXT NOT NULL,
  updated_at TEXT NOT NULL,
  deleted_at TEXT
);

CREATE TABLE IF NOT EXISTS player_pass_devices (
  pass_id TEXT NOT NULL,
  device_id TEXT NOT NULL,
  first_seen_at TEXT NOT NULL,
  last_seen_at TEXT NOT NULL,
  PRIMARY KEY (pass_id, device_id)
);

-- Consent belongs to one business; no row means no consent.
CREATE TABLE IF NOT EXISTS player_consents (
  id TEXT PRIMARY KEY,
  pass_id TEXT NOT NULL,
  org_id TEXT NOT NULL,
  channel TEXT NOT NULL DEFAULT 'email',
  granted_at TEXT,
  revoked_at TEXT
);

-- gig_date is the night a game belongs to, worked out once: editing a venue's times later must not move it.
CREATE TABLE IF NOT EXISTS attendance (
  id TEXT PRIMARY KEY,
  pass_id TEXT NOT NULL,
  game_history_id TEXT,
  datetime TEXT NOT NULL,
  venue_id TEXT,
  venue_code TEXT,
  venue_name TEXT,
  playlist_name TEXT,
  gig_date TEXT,
  source TEXT NOT NULL DEFAULT 'digital',
  cards_played INTEGER NOT NULL DEFAULT 1,
  voided_at TEXT,
  org_id TEXT,
  created_at TEXT NOT NULL,
  synced_at TEXT
);

CREATE TABLE IF NOT EXISTS wins (
  id TEXT PRIMARY KEY,
  pass_id TEXT,
  game_history_id TEXT,
  datetime TEXT NOT NULL,
  venue_id TEXT,
  venue_name TEXT,
  pattern_type TEXT,
  custom_pattern_id TEXT,
  card_number INTEGER,
  gig_date TEXT,
  source TEXT NOT NULL DEFAULT 'digital',
  voided_at TEXT,
  org_id TEXT,
  created_at TEXT NOT NULL,
  synced_at TEXT
);

-- One live claim for a card in a game; a released one leaves the card free.
CREATE TABLE IF NOT EXISTS paper_card_claims (
  id TEXT PRIMARY KEY,
  pass_id TEXT NOT NULL,
  game_history_id TEXT NOT NULL,
  playlist_id TEXT,
  card_number INTEGER NOT NULL,
  claimed_at TEXT NOT NULL,
  released_at TEXT
);

CREATE TABLE IF NOT EXISTS help_threads (
  id TEXT PRIMARY KEY,
  title TEXT NOT NULL,
  created_at TEXT NOT NULL,
  updated_at TEXT NOT NULL
);

CREATE TABLE IF NOT EXISTS help_messages (
  id TEXT PRIMARY KEY,
  thread_id TEXT NOT NULL REFERENCES help_threads (id) ON DELETE CASCADE,
  role TEXT NOT NULL,
  content TEXT NOT NULL,
  sources TEXT,
  answered INTEGER NOT NULL DEFAULT 1,
  created_at TEXT NOT NULL
);

-- Standings are worked out from attendance and wins when they are read: rules and bonus nights may change afterwards.
CREATE TABLE IF NOT EXISTS competitions (
  id TEXT PRIMARY KEY,
  name TEXT NOT NULL,
  scope TEXT NOT NULL DEFAULT 'venue',
  venue_id TEXT,
  starts_on TEXT,
  ends_on TEXT,
  award_kind TEXT NOT NULL DEFAULT 'points',
  prize_description TEXT,
  status TEXT NOT NULL DEFAULT 'active',
  org_id TEXT,
  created_at TEXT NOT NULL,
  updated_at TEXT NOT NULL
);

CREATE TABLE IF NOT EXISTS competition_rules (
  id TEXT PRIMARY KEY,
  competition_id TEXT NOT NULL,
  event_type TEXT NOT NULL,
  pattern_type TEXT,
  custom_pattern_id TEXT,
  points INTEGER NOT NULL DEFAULT 0
);

CREATE TABLE IF NOT EXISTS competition_multipliers (
  id TEXT PRIMARY KEY,
  competition_id TEXT NOT NULL,
  on_date TEXT NOT NULL,
  multiplier REAL NOT NULL DEFAULT 2,
  applies_to TEXT NOT NULL DEFAULT 'all',
  note TEXT
);

CREATE TABLE IF NOT EXISTS badges (
  id TEXT PRIMARY KEY,
  name TEXT NOT NULL,
  description TEXT,
  icon TEXT NOT NULL DEFAULT 'Award',
  colour TEXT NOT NULL DEFAULT '84cc16',
  scope TEXT NOT NULL DEFAULT 'all_venues',
  venue_id TEXT,
  metric TEXT NOT NULL,
  pattern_filter TEXT,
  rule_type TEXT NOT NULL DEFAULT 'threshold',
  threshold INTEGER,
  rank_limit INTEGER,
  window_kind TEXT NOT NULL DEFAULT 'all_time',
  window_days INTEGER,
  competition_id TEXT,
  org_id TEXT,
  status TEXT NOT NULL DEFAULT 'active',
  created_at TEXT NOT NULL,
  updated_at TEXT NOT NULL
);

-- Badges of the threshold kind only; a rank is worked out when it is read.
CREATE TABLE IF NOT EXISTS player_badges (
  id TEXT PRIMARY KEY,
  pass_id TEXT NOT NULL,
  badge_id TEXT NOT NULL,
  awarded_at TEXT NOT NULL,
  org_id TEXT
);

-- What this computer still owes the account server: one waiting row a record, with its latest state. Never exported.
CREATE TABLE IF NOT EXISTS sync_outbox (
  id TEXT PRIMARY KEY,
  entity TEXT NOT NULL,
  entity_id TEXT NOT NULL,
  op TEXT NOT NULL DEFAULT 'upsert',
  payload TEXT NOT NULL,
  created_at TEXT NOT NULL,
  attempts INTEGER NOT NULL DEFAULT 0,
  next_attempt_at TEXT,
  last_error TEXT,
  synced_at TEXT
);

CREATE TABLE IF NOT EXISTS bingo_calls (
  id TEXT PRIMARY KEY,
  gameId TEXT NOT NULL REFERENCES digital_games (id) ON DELETE CASCADE,
  playerId TEXT NOT NULL REFERENCES players (id) ON DELETE CASCADE,
  cardNumber INTEGER NOT NULL,
  timeCalled TEXT NOT NULL
);

-- The first time each signed-in account did something; the owner is empty before anyone signed in.
CREATE TABLE IF NOT EXISTS usage_milestones (
  name TEXT NOT NULL,
  owner TEXT NOT NULL DEFAULT '',
  at TEXT NOT NULL,
  detail TEXT,
  sent_at TEXT,
  PRIMARY KEY (name, owner)
);

-- One row at most, both tokens encrypted.
CREATE TABLE IF NOT EXISTS auth_tokens (
  id INTEGER PRIMARY KEY CHECK (id = 1),
  authToken TEXT,
  refreshToken TEXT
);

CREATE TABLE IF NOT EXISTS card_themes (
  id TEXT PRIMARY KEY,
  name TEXT NOT NULL,
  format_version INTEGER NOT NULL DEFAULT 1,
  json TEXT NOT NULL,
  created_at INTEGER NOT NULL,
  updated_at INTEGER NOT NULL
);

CREATE TABLE IF NOT EXISTS card_theme_images (
  theme_id TEXT NOT NULL,
  slot TEXT NOT NULL,
  mime TEXT NOT NULL,
  data BLOB NOT NULL,
  version TEXT,
  PRIMARY KEY (theme_id, slot)
);

-- The marks of the theme library, one row. Not among the settings, which importing a configuration replaces.
CREATE TABLE IF NOT EXISTS card_theme_state (
  id INTEGER PRIMARY KEY CHECK (id = 1),
  default_print_id TEXT,
  active_digital_id TEXT,
  designer_themes_added INTEGER NOT NULL DEFAULT 0
);

-- The small copy of the card logo that phones are shown, one row. It names the file the copy was made from, so that an
-- unchanged logo is made small once.
CREATE TABLE IF NOT EXISTS phone_logo (
  id INTEGER PRIMARY KEY CHECK (id = 1),
  source_key TEXT,
  webp BLOB
);
