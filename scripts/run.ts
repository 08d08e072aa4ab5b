/** Runs the application from its sources, with the sandbox in place of the account server unless one is named. */
import { DB_FILE_NAME } from '../main/database/file.ts';
import { takeLock } from '../main/shell/lock.ts';
import { userDataPath } from '../main/shell/paths.ts';

const openSandbox = async () => {
  const { startBrowser } = await import('../main/browser.ts');
  await startBrowser();
  const { startSandbox } = await import('../sandbox/server.ts');
  const sandbox = await startSandbox({ folder: userDataPath('sandbox'), log: console.log });
  process.env.TAVELO_BINGO_SANDBOX_URL = sandbox.url;
  return sandbox;
};

const sandbox = !process.env.SERVER_URL && (await takeLock({ dbFile: DB_FILE_NAME })) && (await openSandbox());
await import('../main/start.ts');
const { config } = await import('../main/configuration/index.ts');
// An env file may have named a server all the same.
if (sandbox && config.SERVER_URL === sandbox.url) {
  const { offerTrialAccount } = await import('../sandbox/trial.ts');
  // Last, so that its password stands below all that a first start has to say.
  offerTrialAccount(sandbox);
}
