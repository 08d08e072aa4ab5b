import type { GameSettingsAnswer } from '../../../../../lib/common/game/settings.ts';
import { ARTIST_TITLE_KEY, GAME_NAME_KEY } from '../../../../../lib/common/game/text-edges.ts';

/** The settings as the host is editing them. The clip length alone may be empty. */
export type SettingsDraft = Partial<Omit<GameSettingsAnswer, 'clip_seconds'>> & { clip_seconds?: number | '' };

export type Edge = 'top' | 'bottom';

const DEFAULT_EDGES = { [GAME_NAME_KEY]: 'top', [ARTIST_TITLE_KEY]: 'bottom' } as const;

export type EdgeColumn = keyof typeof DEFAULT_EDGES;

export const edgeOf = (draft: SettingsDraft, column: EdgeColumn): Edge =>
  String(draft[column] ?? DEFAULT_EDGES[column])
    .trim()
    .toLowerCase() === 'bottom'
    ? 'bottom'
    : 'top';

/** The name and the artist and title never share an edge: the one that was there gives way. */
export const chooseEdge = (draft: SettingsDraft, column: EdgeColumn, edge: Edge): SettingsDraft => {
  const other = column === GAME_NAME_KEY ? ARTIST_TITLE_KEY : GAME_NAME_KEY;
  const free = edge === 'top' ? 'bottom' : 'top';
  return { [column]: edge, ...(edgeOf(draft, other) === edge && { [other]: free }) };
};

export const isOn = (value: unknown): boolean => Number(value) === 1;

const numberOr = (value: unknown, fallback: number): number => Number(value ?? fallback);

/** The number of songs after which players are no longer let in by themselves, as leaving its field settles it. */
export const settledSongs = (value: unknown): number => {
  const songs = Math.round(Number(value));
  return songs >= 1 ? Math.min(songs, 999) : 10;
};

/** The first paper card that counts; from 1 is the same as every card. */
export const settledPaperStart = (value: unknown): number | null => {
  const first = value === '' || value === null ? 0 : Math.round(Number(value));
  return first > 1 ? first : null;
};

/**
 * Everything that a save sends, whether it was changed or not: phones of a running game get their settings anew from it. What
 * belongs to the game itself (its pattern, playlist and venue) is not the dialog's.
 */
export const settingsToSave = (draft: SettingsDraft) => ({
  display_game_name: draft.display_game_name ?? 0,
  display_game_name_location: draft.display_game_name_location ?? 'top',
  display_artist_and_title: draft.display_artist_and_title ?? 0,
  display_artist_and_title_location: draft.display_artist_and_title_location ?? 'bottom',
  display_artist_option: (draft.display_artist_option ?? 'title only').toLowerCase(),
  display_artist_title_after_delay: draft.display_artist_title_after_delay ?? 0,
  display_artist_title_delay: numberOr(draft.display_artist_title_delay, 8),
  display_winning_pattern: draft.display_winning_pattern ?? 0,
  display_winning_pattern_location: draft.display_winning_pattern_location ?? 'top left',
  display_song_review: draft.display_song_review ?? 0,
  display_song_review_direction: draft.display_song_review_direction ?? 'bottom to top',
  fade_in_fade_out: numberOr(draft.fade_in_fade_out, 0),
  sound_effects: draft.sound_effects ?? 0,
  sound_effect_id: draft.sound_effect_id ?? '',
  sound_effect_volume: numberOr(draft.sound_effect_volume, 1),
  auto_shuffle_playlist: draft.auto_shuffle_playlist ?? 0,
  digital_auto_mark: draft.digital_auto_mark ?? 0,
  digital_auto_mark_delay_seconds: numberOr(draft.digital_auto_mark_delay_seconds, 0),
  digital_game_max_cards: numberOr(draft.digital_game_max_cards, 2),
  digital_game_default_cards: numberOr(draft.digital_game_default_cards, 2),
  digital_show_next_required: draft.digital_show_next_required ?? 1,
  digital_auto_accept: draft.digital_auto_accept ?? 0,
  digital_auto_accept_until: draft.digital_auto_accept_until === 'songs' ? 'songs' : 'game_start',
  digital_auto_accept_songs: numberOr(draft.digital_auto_accept_songs, 10),
  show_bingo_alert: draft.show_bingo_alert ?? 0,
  review_link: draft.review_link ?? '',
  background_color: draft.background_color ?? '#000000',
  playlist_color: draft.playlist_color ?? '#ffffff',
  text_color: draft.text_color ?? '#ffffff',
  logo_image: draft.logo_image ?? null,
  paper_cards_from:
    Number.isInteger(draft.paper_cards_from) && Number(draft.paper_cards_from) > 1 ? draft.paper_cards_from : null,
  bingo_indicator_paper: Number(draft.bingo_indicator_paper ?? 1) === 0 ? 0 : 1,
  clip_mode_enabled: isOn(draft.clip_mode_enabled) ? 1 : 0,
  clip_seconds: draft.clip_seconds === '' ? '' : numberOr(draft.clip_seconds, 30),
});
