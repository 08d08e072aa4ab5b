/** The entry. One copy runs for each user-data folder, so nothing else loads before this one holds the lock. */
import { enableCompileCache } from 'node:module';
import { join } from 'node:path';
import { ENTRY, NODE, newestVersion } from '../lib/updates/versions.ts';
import { DB_FILE_NAME } from './database/file.ts';
import { releaseLock, takeLock } from './shell/lock.ts';
import { applicationFolder, userDataPath } from './shell/paths.ts';

/** An update may have taken this version's place, even while this launch waited for the copy before it to end. */
const giveWayToUpdate = () => {
  const newest = newestVersion(applicationFolder, userDataPath('versions'));
  if (newest === applicationFolder) return;
  releaseLock();
  const node = join(newest, NODE);
  process.execve?.(node, [node, ...process.execArgv, join(newest, ENTRY), ...process.argv.slice(2)]);
};

if (await takeLock({ dbFile: DB_FILE_NAME })) {
  giveWayToUpdate();
  // Kept beside the sources, what Node makes of them saves a third of the start.
  enableCompileCache(join(applicationFolder, 'node_modules', '.cache', 'node'));
  const { startBrowser } = await import('./browser.ts');
  await startBrowser();
  await import('./index.ts');
} else {
  console.log('Tavelo Bingo is already running; bringing that copy forward.');
  process.exit(0);
}
