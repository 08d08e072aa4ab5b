/** The entry. One copy runs for each user-data folder, so nothing else loads before this one holds the lock. */
import { enableCompileCache } from 'node:module';
import { DB_FILE_NAME } from './database/file.ts';
import { takeLock } from './shell/lock.ts';
import { userDataPath } from './shell/paths.ts';

if (await takeLock({ dbFile: DB_FILE_NAME })) {
  enableCompileCache(userDataPath('compiled'));
  const { startBrowser } = await import('./browser.ts');
  await startBrowser();
  await import('./index.ts');
} else {
  console.log('Tavelo Bingo is already running; bringing that copy forward.');
  process.exit(0);
}
