/*
 * Fills a list with the songs played so far and scrolls it over the screen in rounds, with a pause
 * between them. Showing it rereads the settings and songs first, then unhides, fills and starts
 * the list. A refresh or a resized window begins the round again, but only while the list is
 * visible. One animation and one timer are kept, so that hiding or restarting can stop whichever
 * is under way.
 */
import { copies, readEverything, readPlayedSongs } from './host-settings.ts';
import { layer } from './layer.ts';
import { applyLook, scaled } from './text-look.ts';
import { turns } from './turns.ts';

/** Every song so far, running over the screen like the credits of a film. */
const list = layer('played-list-overlay');
const takeTurn = turns();

const PLAYED_SCROLL_RESTART_DELAY_MS = 2500;
const STANDARD_RATE = 75;

let playedScrollAnimation: Animation | undefined;
let playedScrollRestartTimer: ReturnType<typeof setTimeout> | undefined;

const line = (tag: string, text: string, spaceBelow: string) => {
  const element = document.createElement(tag);
  element.textContent = text;
  element.style.marginBottom = spaceBelow;
  return element;
};

/**
 * Cancelling does not call onfinish, so a stopped round schedules no other.
 */
const stopPlayedScroll = () => {
  clearTimeout(playedScrollRestartTimer);
  playedScrollAnimation?.cancel();
};

/** From wholly off the screen on one side to wholly off it on the other. */
const startPlayedScroll = () => {
  stopPlayedScroll();
  const below = `translateY(${list.offsetHeight}px)`;
  const above = `translateY(${-innerHeight}px)`;
  const isUpward = copies.gameSettings.display_song_review_direction?.toLowerCase() === 'bottom to top';
  // A missing, zero, negative or unreadable rate falls back to 75 pixels a second.
  const rate = Number(copies.displaySettings.played_scroll_rate);
  const pixelsPerSecond = rate > 0 && Number.isFinite(rate) ? rate : STANDARD_RATE;
  // The way is the list's height plus the window's: 600 and 900 pixels at 75 a second take 20
  // seconds.
  playedScrollAnimation = list.animate(
    { transform: isUpward ? [below, above] : [above, below] },
    { duration: ((list.offsetHeight + innerHeight) / pixelsPerSecond) * 1000, fill: 'forwards' },
  );
  playedScrollAnimation.onfinish = () => {
    playedScrollRestartTimer = setTimeout(startPlayedScroll, PLAYED_SCROLL_RESTART_DELAY_MS);
  };
};

const updatePlayedOverlay = () => {
  const { displaySettings, playedSongs } = copies;
  const songSpace = `${displaySettings.played_artist_title_margin || 5}px`;
  applyLook(list, {
    color: displaySettings.played_font_color || 'ffffff',
    background: displaySettings.played_background_color || '000000',
    opacity: displaySettings.played_background_opacity || 80,
    size: displaySettings.played_font_size || 30,
  });
  list.replaceChildren(
    line('h1', displaySettings.played_header || 'Played so far...', scaled(displaySettings.played_header_margin || 50)),
    ...playedSongs.toReversed().map(({ artist, title }) => line('p', `${artist} - ${title}`, songSpace)),
  );
  // The list may have been hidden while a refresh was reading the songs.
  if (!list.hidden) startPlayedScroll();
};

export const togglePlayedSongs = async (shown: boolean) => {
  // Hiding takes a turn too, so a slow read cannot bring the list back.
  const isLast = takeTurn();
  if (!shown) {
    stopPlayedScroll();
    list.hidden = true;
    return;
  }
  await readEverything();
  if (!isLast()) return;
  // Comes before the update, which starts no scroll for a hidden list.
  list.hidden = false;
  updatePlayedOverlay();
};

/** A list on the screen names the latest songs. */
export const refreshPlayedList = async () => {
  if (list.hidden) return;
  await readPlayedSongs();
  updatePlayedOverlay();
};

addEventListener('resize', () => {
  if (!list.hidden) startPlayedScroll();
});
