import type { DisplaySettings, DisplayStyle, GeneralSettings, MediaSettings } from '../account/settings.ts';
import type { Canceled, Failed, SavedAnswer } from '../answers.ts';
import type { GameSettingsAnswer, GameSettingsChange, GameSettingsSaved } from '../game/settings.ts';
import type { ExportAnswer, ImportAnswer } from '../transfer/answers.ts';
import { as, push, request } from './define.ts';

/** The settings records, and everything that carries them to a file and back. */
export const settings = {
  getGeneral: request('get-general-settings', as<() => GeneralSettings>()),
  updateGeneral: request('update-general-settings', as<(settings: Partial<MediaSettings>) => void>()),
  getDisplay: request('get-display-settings', as<() => DisplaySettings>()),
  updateDisplay: request('update-display-settings', as<(settings: Partial<DisplayStyle>) => void>()),
  getGame: request('get-game-settings', as<() => GameSettingsAnswer>()),
  updateGame: request('update-game-settings', as<(changes: GameSettingsChange) => GameSettingsSaved>()),
  onGameSettingsUpdated: push('game-settings-updated', as<() => void>()),
  exportSystemData: request('export-system-data', as<() => ExportAnswer>()),
  importSystemData: request('import-system-data', as<() => ImportAnswer>()),
  backupDatabase: request('backup-database', as<() => SavedAnswer>()),
  restoreDatabase: request('restore-database', as<() => Canceled | Failed | undefined>()),
};
