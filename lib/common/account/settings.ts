/** The host's files and folder, as full paths, which the Settings screen saves. */
export const MEDIA_COLUMNS = [
  'file_library_directory',
  'winner_video_file',
  'winner_audio_file',
  'no_bingo_audio_file',
  'no_bingo_image_file',
  'game_over_video_file',
  'game_over_audio_file',
  'logo_image_file',
  'music_image_file',
  'overlay_image_file',
] as const;

export type MediaSettings = Record<(typeof MEDIA_COLUMNS)[number], string | null>;

/** The one row of settings that belong to no game. Switches are 0 or 1. */
export interface GeneralSettings extends MediaSettings {
  id: number;
  disablegpu: number;
  autosyncvideos: number;
  player_identity_enabled: number;
  badges_resynced_at: string | null;
  demo_night_dismissed: number;
  /** The venue screen as JSON {id, label}; null for the one that fits best. */
  venue_display: string | null;
}

/** Pixels of a reference screen, per cent of opacity, pixels a second of scrolling. */
const DISPLAY_MEASURES = [
  'video_font_size',
  'video_opacity',
  'broadcast_game_font_size',
  'broadcast_game_background_opacity',
  'broadcast_title_font_size',
  'broadcast_title_background_opacity',
  'played_font_size',
  'played_background_opacity',
  'played_header_margin',
  'played_artist_title_margin',
  'played_scroll_rate',
] as const;

/** Colours are six hex digits. */
const DISPLAY_TEXTS = [
  'video_font_color',
  'video_background_color',
  'broadcast_game_font_color',
  'broadcast_game_background_color',
  'broadcast_title_font_color',
  'broadcast_title_background_color',
  'played_header',
  'played_font_color',
  'played_background_color',
] as const;

export const DISPLAY_COLUMNS = [...DISPLAY_MEASURES, ...DISPLAY_TEXTS] as const;

/** What the Game Window's texts look like. */
export type DisplayStyle = Record<(typeof DISPLAY_MEASURES)[number], number | null> &
  Record<(typeof DISPLAY_TEXTS)[number], string | null>;

export type DisplaySettings = DisplayStyle & { id: number };
