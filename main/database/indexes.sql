-- Runs at every start once every table has all its columns. The unique ones hold rules that the code relies on.

CREATE INDEX IF NOT EXISTS idx_email ON profiles (email);
CREATE INDEX IF NOT EXISTS idx_name ON genres (name);
CREATE INDEX IF NOT EXISTS idx_tagName ON tags (name);
CREATE INDEX IF NOT EXISTS idx_title ON videos (title);
CREATE INDEX IF NOT EXISTS idx_videos_filename_lower ON videos (lower(filename));
CREATE INDEX IF NOT EXISTS idx_cards_playlist_number ON cards (playlistId, cardNumber);
CREATE INDEX IF NOT EXISTS idx_playlistName ON playlists (name);
CREATE INDEX IF NOT EXISTS idx_playlistId ON playlist_videos (playlistId);
CREATE INDEX IF NOT EXISTS idx_videoId ON playlist_videos (videoId);
CREATE INDEX IF NOT EXISTS idx_sound_effects_title ON sound_effects (title);
CREATE INDEX IF NOT EXISTS idx_game_history_datetime ON game_history (datetime DESC);
CREATE INDEX IF NOT EXISTS idx_game_history_playlist_datetime ON game_history (playlistId, datetime DESC);
CREATE INDEX IF NOT EXISTS idx_game_history_venue_datetime ON game_history (venue_id, datetime DESC);
CREATE UNIQUE INDEX IF NOT EXISTS idx_player_passes_email ON player_passes (email) WHERE email IS NOT NULL;
CREATE INDEX IF NOT EXISTS idx_player_passes_name ON player_passes (display_name);
CREATE INDEX IF NOT EXISTS idx_pass_devices_device ON player_pass_devices (device_id);
CREATE UNIQUE INDEX IF NOT EXISTS idx_player_consents_pass_org ON player_consents (pass_id, org_id, channel);
CREATE INDEX IF NOT EXISTS idx_attendance_pass ON attendance (pass_id, datetime DESC);
CREATE INDEX IF NOT EXISTS idx_attendance_venue ON attendance (venue_id, datetime DESC);
CREATE INDEX IF NOT EXISTS idx_attendance_game ON attendance (game_history_id);
CREATE INDEX IF NOT EXISTS idx_wins_pass ON wins (pass_id, datetime DESC);
CREATE INDEX IF NOT EXISTS idx_wins_game ON wins (game_history_id);
CREATE UNIQUE INDEX IF NOT EXISTS idx_paper_card_claims_game_card ON paper_card_claims (game_history_id, card_number)
  WHERE released_at IS NULL;
CREATE INDEX IF NOT EXISTS idx_paper_card_claims_pass ON paper_card_claims (pass_id, claimed_at DESC);
CREATE INDEX IF NOT EXISTS idx_help_messages_thread ON help_messages (thread_id, created_at);
CREATE INDEX IF NOT EXISTS idx_competitions_venue ON competitions (venue_id);
CREATE INDEX IF NOT EXISTS idx_competition_rules_comp ON competition_rules (competition_id);
CREATE INDEX IF NOT EXISTS idx_competition_multipliers_comp ON competition_multipliers (competition_id);
CREATE INDEX IF NOT EXISTS idx_badges_venue ON badges (venue_id);
CREATE UNIQUE INDEX IF NOT EXISTS idx_player_badges_pass_badge ON player_badges (pass_id, badge_id);
CREATE UNIQUE INDEX IF NOT EXISTS idx_sync_outbox_entity ON sync_outbox (entity, entity_id) WHERE synced_at IS NULL;
CREATE INDEX IF NOT EXISTS idx_sync_outbox_due ON sync_outbox (next_attempt_at) WHERE synced_at IS NULL;
CREATE INDEX IF NOT EXISTS idx_sync_outbox_given_up ON sync_outbox (entity, entity_id)
  WHERE synced_at IS NOT NULL AND last_error IS NOT NULL;
