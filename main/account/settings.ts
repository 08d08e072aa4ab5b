import { EventEmitter } from 'node:events';
import {
  DISPLAY_COLUMNS,
  type DisplaySettings,
  type DisplayStyle,
  type GeneralSettings,
  MEDIA_COLUMNS,
  type MediaSettings,
} from '../../lib/common/account/settings.ts';
import { row, run } from '../database/index.ts';
import { handle, push } from '../shell/channels.ts';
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

/**
 * Saves all of these columns of the table's one row. A page sends back the whole row it read, so a column that is absent
 * was emptied.
 */
const saveColumns = <Column extends string>(
  table: 'general_settings' | 'display_settings',
  columns: readonly Column[],
  values: Partial<Record<Column, string | number | null>>,
) =>
  run(
    `UPDATE ${table} SET ${columns.map((column) => `${column} = ?`)} WHERE id = (SELECT id FROM ${table} LIMIT 1)`,
    ...columns.map((column) => values[column] ?? null),
  );

/** Tells that the media library folder is another one now. */
export const settingsEvents = new EventEmitter<{ 'library-folder-changed': [] }>();

const saveGeneralSettings = (settings: Partial<MediaSettings>) => {
  const before = generalSettings().file_library_directory;
  saveColumns('general_settings', MEDIA_COLUMNS, settings);
  if ((before || null) !== (settings.file_library_directory || null)) settingsEvents.emit('library-folder-changed');
  push(mainWindow(), 'general-settings-updated');
};

export const registerSettings = () => {
  handle('get-general-settings', generalSettings);
  handle('update-general-settings', (_caller, settings) => saveGeneralSettings(settings));
  handle('get-display-settings', displaySettings);
  handle('update-display-settings', (_caller, settings: Partial<DisplayStyle>) => {
    saveColumns('display_settings', DISPLAY_COLUMNS, settings);
  });
  handle('get-setting', (_caller, key) => new Map(Object.entries(storedValues())).get(key));
  handle('set-setting', (_caller, key, value) => storeValues({ ...storedValues(), [key]: value }));
  registerSounds();
  registerPromos();
};
