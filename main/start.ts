/** The entry. One copy runs for each user-data folder, so nothing else loads before this one holds the lock. */
import { DB_FILE_NAME } from './database/file.ts';
import { takeLock } from './shell/lock.ts';

if (await takeLock({ dbFile: DB_FILE_NAME })) {
  const { startBrowser } = await import('./browser.ts');
  await startBrowser();
  await import('./index.ts');
} else {
  console.log('Tavelo Bingo is already running; bringing that copy forward.');
  process.exit(0);
}
