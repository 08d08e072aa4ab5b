import { join } from 'node:path';
import { pathToFileURL } from 'node:url';
import { DB_FILE_NAME } from './database/file.ts';
import { findBrowser, NO_BROWSER } from './shell/browser/find.ts';
import { launchAhead } from './shell/browser/window-browser.ts';
import { applicationFolder, userDataPath } from './shell/paths.ts';

/** Some Windows drivers draw badly. The browser takes the switch for it only as it starts, before the database opens. */
const graphicsSwitch = async (): Promise<string[]> => {
  if (process.platform !== 'win32') return [];
  try {
    const { DatabaseSync } = await import('node:sqlite');
    using database = new DatabaseSync(userDataPath(DB_FILE_NAME), { readOnly: true });
    const settings = database.prepare('SELECT disablegpu FROM general_settings LIMIT 1').get();
    if (settings?.disablegpu === 1) {
      console.log('Hardware acceleration disabled based on general_settings.disablegpu');
      return ['--disable-gpu'];
    }
    console.log('Hardware acceleration remains enabled (disablegpu=0 or not set)');
  } catch (error) {
    console.error('Error fetching disablegpu setting (defaulting to enabled):', error);
  }
  return [];
};

/** The console's page is read while the core loads, and waits for it. */
const CONSOLE_PAGE = pathToFileURL(join(applicationFolder, 'dist', 'index.html')).href;

let starting: Promise<void> | undefined;

/** Once a run, by whoever comes first. */
export const startBrowser = (): Promise<void> => {
  starting ??= start();
  return starting;
};

/** Without a browser there is nothing to start: the run ends with what to install as its only words. */
const start = async () => {
  if (!findBrowser()) {
    console.error(NO_BROWSER);
    process.exit(1);
  }
  launchAhead(CONSOLE_PAGE, await graphicsSwitch());
};
