/** Runs the application from its sources, with the sandbox in place of the account server unless one is named. */
import { DB_FILE_NAME } from '../main/database/file.ts';
import { takeLock } from '../main/shell/lock.ts';
import { userDataPath } from '../main/shell/paths.ts';

if (!process.env.SERVER_URL && (await takeLock({ dbFile: DB_FILE_NAME }))) {
  const { startBrowser } = await import('../main/browser.ts');
  await startBrowser();
  const { startSandbox } = await import('../sandbox/server.ts');
  const { offerTrialAccount } = await import('../sandbox/trial.ts');
  const sandbox = await startSandbox({ folder: userDataPath('sandbox'), log: console.log });
  offerTrialAccount(sandbox);
  process.env.TAVELO_BINGO_SANDBOX_URL = sandbox.url;
}
await import('../main/start.ts');
