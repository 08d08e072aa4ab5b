import {
  DISPLAY_COLUMNS,
  type DisplaySettings,
  type DisplayStyle,
  type GeneralSettings,
  MEDIA_COLUMNS,
  type MediaSettings,
} from '../../lib/common/account/settings.ts';
import { row, updateRow } from '../database/index.ts';
import { announce } from '../events.ts';
import { handle, push } from '../shell/index.ts';
import { mainWindow } from '../windows/index.ts';
import { registerPromos } from './settings-promos.ts';
import { registerSounds } from './settings-sounds.ts';
import { storedValues, storeValues } from './settings-store.ts';

/** The one row of general settings; made of the columns' defaults when there is none. */
export const generalSettings = (): GeneralSettings =>
  row<GeneralSettings>('SELECT * FROM general_settings LIMIT 1') ??
  (row<GeneralSettings>('INSERT INTO general_settings DEFAULT VALUES RETURNING *') as GeneralSettings);

export const displaySettings = (): DisplaySettings =>
  row<DisplaySettings>('SELECT * FROM display_settings LIMIT 1') ??
  (row<DisplaySettings>('INSERT INTO display_settings DEFAULT VALUES RETURNING *') as DisplaySettings);

/** All of these columns: a page sends back the whole row it read, so one that is absent was emptied. */
const allOf = <Column extends string>(
  columns: readonly Column[],
  row: Partial<Record<Column, string | number | null>>,
) => Object.fromEntries(columns.map((column) => [column, row[column]]));

const saveGeneralSettings = (settings: Partial<MediaSettings>) => {
  const { id, file_library_directory: before } = generalSettings();
  updateRow('general_settings', id, allOf(MEDIA_COLUMNS, settings));
  if ((before || null) !== (settings.file_library_directory || null)) announce('library-folder-changed');
  push(mainWindow(), 'general-settings-updated');
};

export const registerSettings = () => {
  handle('get-general-settings', generalSettings);
  handle('update-general-settings', (_caller, settings) => saveGeneralSettings(settings));
  handle('get-display-settings', displaySettings);
  handle('update-display-settings', (_caller, settings: Partial<DisplayStyle>) => {
    updateRow('display_settings', displaySettings().id, allOf(DISPLAY_COLUMNS, settings));
  });
  handle('get-setting', (_caller, key) => new Map(Object.entries(storedValues())).get(key));
  handle('set-setting', (_caller, key, value) => storeValues({ ...storedValues(), [key]: value }));
  registerSounds();
  registerPromos();
};
