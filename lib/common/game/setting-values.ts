/** What some game settings may hold, whatever a page or a file gives. */
import { clipSeconds } from './clips.ts';

const DEFAULT_SONG_LIMIT = 10;
const MAX_SONG_LIMIT = 999;

/** How long join requests are accepted without the host. */
export const untilMode = (value: unknown): 'songs' | 'game_start' => (value === 'songs' ? 'songs' : 'game_start');

/** The song that ends automatic acceptance. */
export const songLimit = (value: unknown): number => {
  const songs = Number(value);
  return Number.isInteger(songs) && songs >= 1 ? Math.min(songs, MAX_SONG_LIMIT) : DEFAULT_SONG_LIMIT;
};

const onlyOne = (value: unknown): 0 | 1 => (Number(value) === 1 ? 1 : 0);

/** The first card is the same as none: every card counts. */
const firstPaperCard = (value: unknown): number | null => {
  const card = Number(value);
  return Number.isInteger(card) && card > 1 ? card : null;
};

/** How each of these columns is read before it is stored; the others are stored as they come. */
export const GAME_SETTING_READINGS = {
  digital_auto_accept: onlyOne,
  digital_auto_accept_until: untilMode,
  digital_auto_accept_songs: songLimit,
  clip_mode_enabled: onlyOne,
  clip_seconds: clipSeconds,
  paper_cards_from: firstPaperCard,
  bingo_indicator_paper: (value: unknown): 0 | 1 => (Number(value ?? 1) === 0 ? 0 : 1),
} as const;
