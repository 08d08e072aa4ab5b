/** What a second launch of the application comes to: this copy shows itself instead. */
import { DB_FILE_NAME } from './database/file.ts';
import { isQuitting, relaunchAfterQuit } from './quit.ts';
import { onSecondLaunch } from './shell/index.ts';
import { createMainWindow, mainWindow, mainWindowStarted, tellOtherDatabaseOpen } from './windows/index.ts';

const bringAppForward = async () => {
  const console = mainWindow();
  if (console) await console.focus();
  // Until start-up has made the console, making one is its business alone.
  else if (mainWindowStarted()) await createMainWindow();
};

export const answerSecondLaunches = () =>
  onSecondLaunch(async ({ dbFile }) => {
    const wanted = typeof dbFile === 'string' ? dbFile : DB_FILE_NAME;
    if (isQuitting()) {
      if (wanted === DB_FILE_NAME) relaunchAfterQuit();
      return;
    }
    await bringAppForward();
    if (wanted !== DB_FILE_NAME) tellOtherDatabaseOpen(wanted);
  });
