/** How a game looks, sounds and is won, and which one is loaded: the one row that every page reads. Switches are 0 or 1. */
export interface GameSettings {
  id: number;
  display_game_name: number;
  /** "top" or "bottom"; never the edge of the artist and title. */
  display_game_name_location: string;
  display_artist_and_title: number;
  display_artist_and_title_location: string;
  /** "title only", "artist only" or "artist - title", in any case. */
  display_artist_option: string;
  display_artist_title_after_delay: number;
  display_artist_title_delay: number;
  display_winning_pattern: number;
  display_winning_pattern_location: string;
  display_song_review: number;
  display_song_review_direction: string;
  /** Seconds; 0 for none. */
  fade_in_fade_out: number;
  sound_effects: number;
  sound_effect_id: string | null;
  /** From 0 to 1. */
  sound_effect_volume: number | null;
  auto_shuffle_playlist: number;
  winning_pattern_type: string;
  custom_pattern_id: string | null;
  /** The grid that the pattern was chosen for. */
  winning_pattern_grid_size: number;
  winning_pattern_has_free_space: number;
  /** The grid of the loaded playlist's cards. */
  grid_size: number;
  has_free_space: number;
  /** The loaded playlist. A change of it ends the game. */
  current_playlist_id: string | null;
  /** Tonight's venue. */
  current_venue_id: string | null;
  current_game_history_id: string | null;
  digital_auto_mark: number;
  /** Seconds after a song starts before phones mark it. */
  digital_auto_mark_delay_seconds: number;
  digital_game_max_cards: number;
  digital_game_default_cards: number;
  digital_show_next_required: number;
  digital_auto_accept: number;
  digital_auto_accept_until: string;
  digital_auto_accept_songs: number;
  show_bingo_alert: number;
  review_link: string | null;
  background_color: string;
  playlist_color: string;
  text_color: string;
  logo_image: string | null;
  /** The first paper card that "Close to bingo" counts; null for every card. */
  paper_cards_from: number | null;
  bingo_indicator_paper: number;
  clip_mode_enabled: number;
  clip_seconds: number;
}

/** The settings as pages read them, with the way in which phones reach the game. */
export type GameSettingsAnswer = GameSettings & { digital_transport: 'relay' | 'tunnel' };

/** Any of the columns, as a page has them: a field that the host emptied comes as the empty text. */
export type GameSettingsChange = { readonly [Column in keyof GameSettings]?: GameSettings[Column] | string | null };

export type GameSettingsSaved =
  | { success: true; error?: undefined }
  | { success: false; error: string; field: 'clip_seconds' | 'digital_auto_mark_delay_seconds' };
