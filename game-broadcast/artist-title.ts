/*
 * Puts the words of the playing song on a bar at an edge of the window, at once or after a delay.
 * A new song is remembered and drawn with the settings it came with; a change of settings redraws
 * the remembered song from the shared copies. When the song is over it is forgotten, so later
 * changes of settings bring nothing up. One timer serves every delayed showing, and hiding the bar
 * also cancels it.
 */
import type { DisplaySettings } from '../lib/common/account/settings.ts';
import type { GameSettings } from '../lib/common/game/settings.ts';
import { copies } from './host-settings.ts';
import { layer } from './layer.ts';
import { applyLook, placeOnEdge } from './text-look.ts';

interface SongWords {
  title?: string | null;
  artist?: string | null;
}

const bar = layer('artist-title-overlay');

let overlayTimer: ReturnType<typeof setTimeout> | undefined;
/** The words of the song that plays. */
let currentSong: SongWords | null = null;

const wordsOf = ({ title, artist }: SongWords, option: string) => {
  const shownTitle = title?.trim() || 'Unknown Title';
  const shownArtist = artist?.trim() || 'Unknown Artist';
  if (option === 'artist only') return shownArtist;
  return option === 'artist - title' ? `${shownArtist}\n${shownTitle}` : shownTitle;
};

const hide = () => {
  // Without this, a bar still waiting for its delay would come up after it was hidden.
  clearTimeout(overlayTimer);
  bar.hidden = true;
};

/** The song is over. */
export const hideArtistTitleOverlay = () => {
  currentSong = null;
  hide();
};

/** A bar that is up stays up when only its settings have changed. */
const updateArtistTitleOverlay = (
  song: SongWords,
  settings: Partial<GameSettings>,
  display: Partial<DisplaySettings>,
  isSettingsUpdate = false,
) => {
  // A missing setting counts as on; only a value such as 0 turns the bar off.
  if (!(settings.display_artist_and_title ?? 1)) {
    hide();
    return;
  }
  bar.textContent = wordsOf(song, settings.display_artist_option?.toLowerCase() ?? '');
  placeOnEdge(bar, settings.display_artist_and_title_location ?? 'bottom');
  applyLook(bar, {
    color: display.broadcast_title_font_color || 'b8fc70',
    background: display.broadcast_title_background_color || '000000',
    opacity: display.broadcast_title_background_opacity || 80,
    size: display.broadcast_title_font_size || 40,
  });
  // The new words and look are already on the bar, so it need not vanish and wait again. A hidden
  // bar goes on, and its delay starts afresh.
  if (isSettingsUpdate && !bar.hidden) return;

  hide();
  const delay = settings.display_artist_title_after_delay ? Number(settings.display_artist_title_delay) : 0;
  const show = () => {
    bar.hidden = false;
  };
  // The delay is in seconds: 3 becomes 3000 ms. A delay that is no number fails the comparison and
  // shows the bar at once.
  if (delay > 0) overlayTimer = setTimeout(show, delay * 1000);
  else show();
};

export const showSongWords = (song: SongWords, settings: GameSettings, display: DisplaySettings) => {
  currentSong = song;
  updateArtistTitleOverlay(song, settings, display);
};

export const restyleArtistTitle = () => {
  if (currentSong) updateArtistTitleOverlay(currentSong, copies.gameSettings, copies.displaySettings, true);
};
