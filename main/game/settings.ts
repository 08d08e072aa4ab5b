import { clipSaveError } from '../../lib/common/game/clips.ts';
import { GAME_SETTING_READINGS } from '../../lib/common/game/setting-values.ts';
import type { GameSettings, GameSettingsChange, GameSettingsSaved } from '../../lib/common/game/settings.ts';
import { finaliseCurrentGame, settingsRow, transaction, updateRow } from '../database/index.ts';
import { announce } from '../events.ts';
import { restampCurrentGameVenue } from './played-game.ts';

export const gameSettings = () => settingsRow<GameSettings>('game_settings');

/** What decides which cards are close to a win. */
const ROUND_COLUMNS = [
  'winning_pattern_type',
  'custom_pattern_id',
  'current_playlist_id',
  'paper_cards_from',
  'bingo_indicator_paper',
] as const;

/** Columns that no page writes, though it may send them back with the row it read. */
const OWN_COLUMNS = ['id', 'digital_transport', 'current_game_history_id'];

/** The stored row with what a page changed, as it is to be stored. Names that are no columns have no effect. */
const changedSettings = (stored: GameSettings, changes: GameSettingsChange): GameSettings => {
  const settings: Record<string, unknown> = { ...stored };
  for (const [column, value] of Object.entries(changes)) {
    if (Object.hasOwn(stored, column) && !OWN_COLUMNS.includes(column)) settings[column] = value;
  }
  for (const [column, read] of Object.entries(GAME_SETTING_READINGS)) settings[column] = read(settings[column]);
  return settings as unknown as GameSettings;
};

const patternOf = ({ winning_pattern_type, custom_pattern_id }: GameSettings) =>
  `${winning_pattern_type} ${custom_pattern_id || ''}`;

/**
 * Saves what a page gives and nothing else. Both ways in which a game ends pass through here: Stop Game clears the loaded
 * playlist, loading another one replaces it.
 */
export const saveGameSettings = (given: GameSettingsChange): GameSettingsSaved => {
  const changes: GameSettingsChange = Object.fromEntries(
    Object.entries(given).filter(([, value]) => value !== undefined),
  );
  const before = gameSettings();
  const refusal = clipSaveError(before, changes);
  if (refusal) return { success: false, ...refusal };

  const after = changedSettings(before, changes);
  const playlistChanged = after.current_playlist_id !== before.current_playlist_id;
  const venueChanged = after.current_venue_id !== before.current_venue_id;
  if (playlistChanged) after.current_game_history_id = null;
  const { id, ...columns } = after;
  transaction(() => {
    // While the game that ends can still be found.
    if (playlistChanged) finaliseCurrentGame();
    updateRow('game_settings', id, columns);
    if (venueChanged && !playlistChanged) restampCurrentGameVenue();
  });
  announce('game-settings-saved', { before, after, changes });
  if (patternOf(after) !== patternOf(before)) announce('pattern-changed');
  if (ROUND_COLUMNS.some((column) => column in changes)) announce('round-changed');
  return { success: true };
};
