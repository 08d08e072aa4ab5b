import { DatabaseSync } from 'node:sqlite';
import { DB_FILE_NAME } from './database/file.ts';
import { desktop, userDataPath } from './shell/index.ts';

/** Some Windows drivers draw badly. The switch for it lies in the database, which opens only after the browser starts. */
export const applyGraphicsSwitch = () => {
  if (process.platform !== 'win32') return;
  try {
    using database = new DatabaseSync(userDataPath(DB_FILE_NAME), { readOnly: true });
    const settings = database.prepare('SELECT disablegpu FROM general_settings LIMIT 1').get();
    if (settings?.disablegpu === 1) {
      desktop.flags.push('--disable-gpu');
      console.log('Hardware acceleration disabled based on general_settings.disablegpu');
    } else {
      console.log('Hardware acceleration remains enabled (disablegpu=0 or not set)');
    }
  } catch (error) {
    console.error('Error fetching disablegpu setting (defaulting to enabled):', error);
  }
};
