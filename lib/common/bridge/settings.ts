import { as, type LaterPush, type LaterRequest, push, request } from './define.ts';

/** The general, display and game settings with the game-settings push, the Share Configuration export and import, and database backup and restore. */
export const settings = {
  getGeneral: request('get-general-settings', as<LaterRequest>()),
  updateGeneral: request('update-general-settings', as<LaterRequest>()),
  getDisplay: request('get-display-settings', as<LaterRequest>()),
  updateDisplay: request('update-display-settings', as<LaterRequest>()),
  getGame: request('get-game-settings', as<LaterRequest>()),
  updateGame: request('update-game-settings', as<LaterRequest>()),
  onGameSettingsUpdated: push('game-settings-updated', as<LaterPush>()),
  exportSystemData: request('export-system-data', as<LaterRequest>()),
  importSystemData: request('import-system-data', as<LaterRequest>()),
  backupDatabase: request('backup-database', as<LaterRequest>()),
  restoreDatabase: request('restore-database', as<LaterRequest>()),
};
