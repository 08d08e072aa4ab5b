/*
 * Answers the pages' requests for settings from two places: a database row each for the general
 * and the display settings, and a JSON file for values by key. A save writes a fixed list of
 * columns, so whatever else a page sends along is dropped. A general save then tells the main
 * window, and the core too if the library folder is another one.
 */
import {
  DISPLAY_COLUMNS,
  type DisplaySettings,
  type DisplayStyle,
  type GeneralSettings,
  MEDIA_COLUMNS,
  type MediaSettings,
} from '../../lib/common/account/settings.ts';
import { settingsRow, updateRow } from '../database/index.ts';
import { announce } from '../events.ts';
import { handle, push } from '../shell/index.ts';
import { mainWindow } from '../windows/index.ts';
import { storedValues, storeValues } from './settings-store.ts';

export const generalSettings = () => settingsRow<GeneralSettings>('general_settings');
export const displaySettings = () => settingsRow<DisplaySettings>('display_settings');

/** All of these columns: a page sends back the whole row it read, so one that is absent was emptied. */
const allOf = <Column extends string>(
  columns: readonly Column[],
  row: Partial<Record<Column, string | number | null>>,
) => Object.fromEntries(columns.map((column) => [column, row[column]]));

const saveGeneralSettings = (settings: Partial<MediaSettings>) => {
  // The old folder has to be read before the update overwrites it.
  const { id, file_library_directory: before } = generalSettings();
  updateRow('general_settings', id, allOf(MEDIA_COLUMNS, settings));
  // null and '' both mean no folder: null to '' stays silent, '' to '/Music' is announced.
  if ((before || null) !== (settings.file_library_directory || null)) announce('library-folder-changed');
  push(mainWindow(), 'general-settings-updated');
};

/** The host does not want to be offered Demo Night again. */
export const dismissDemoNight = () => updateRow('general_settings', generalSettings().id, { demo_night_dismissed: 1 });

export const registerSettings = () => {
  handle('get-general-settings', generalSettings);
  handle('update-general-settings', (_caller, settings) => saveGeneralSettings(settings));
  handle('get-display-settings', displaySettings);
  handle('update-display-settings', (_caller, settings: Partial<DisplayStyle>) => {
    updateRow('display_settings', displaySettings().id, allOf(DISPLAY_COLUMNS, settings));
  });
  // A Map holds own entries alone, so the key 'constructor' does not find what objects inherit.
  handle('get-setting', (_caller, key) => new Map(Object.entries(storedValues())).get(key));
  // The file is rewritten whole, so the other values are read back first. JSON leaves out an
  // undefined value, which removes its key.
  handle('set-setting', (_caller, key, value) => storeValues({ ...storedValues(), [key]: value }));
};
