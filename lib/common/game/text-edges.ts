/**
 * The game's name and the artist and title each take one edge of the venue screen, "top" or "bottom"; on the same one they
 * would cover each other.
 */
export const GAME_NAME_KEY = 'display_game_name_location';
export const ARTIST_TITLE_KEY = 'display_artist_and_title_location';

type Edges = { readonly [Column in typeof GAME_NAME_KEY | typeof ARTIST_TITLE_KEY]?: unknown };

/** The edge that the artist and title should be on, or null when they are. The name stays: it is the night's, set once. */
export const artistTitleEdgeFix = (settings: Edges | null | undefined): 'top' | 'bottom' | null => {
  if (!settings) return null;
  const free = String(settings[GAME_NAME_KEY]).toLowerCase() === 'bottom' ? 'top' : 'bottom';
  return settings[ARTIST_TITLE_KEY] === free ? null : free;
};
