import { DB_FILE_NAME } from './database/file.ts';
import { userDataPath } from './shell/paths.ts';
import { desktop } from './shell/windows/desktop.ts';

/** Some Windows drivers draw badly. The browser takes the switch for it only as it starts, before the database opens. */
const applyGraphicsSwitch = async () => {
  try {
    const { DatabaseSync } = await import('node:sqlite');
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

/** Sets the browser going while the core still loads: it takes about as long. A failure comes up with the first window. */
export const startBrowser = async () => {
  if (process.platform === 'win32') await applyGraphicsSwitch();
  desktop.start().catch(() => {});
};
