/*
 * Drives the real application through second launches, quits, kills, damaged or locked databases
 * and browser breakdowns, and checks what a host finds afterwards. Most tests share the folder
 * `data`, so a test has to see its copy ended before the next begins, and what it leaves there is
 * what later ones start on. A window is reached through the handle of the start, or through
 * `lookInto` on the folder once another browser has taken over. Three tests use a folder of their
 * own and remove it at the end.
 */
import assert from 'node:assert/strict';
import { rm, writeFile } from 'node:fs/promises';
import { connect } from 'node:net';
import { join } from 'node:path';
import { DatabaseSync } from 'node:sqlite';
import { text } from 'node:stream/consumers';
import { after, test } from 'node:test';
import { setTimeout as delay } from 'node:timers/promises';
import { startSandbox } from '../../sandbox/server.ts';
import {
  createAccount,
  forgetBrowser,
  launch,
  lookInto,
  newDataFolder,
  pressToEnd,
  startApplication,
  until,
} from '../support/application.ts';

const data = newDataFolder();
// With `recursive`, `maxRetries` lets Node try again on errors such as EBUSY or ENOTEMPTY, so a
// process that is still letting go of its files doesn't fail the removal.
after(() => rm(data, { recursive: true, force: true, maxRetries: 5 }));

test('a second launch shows the running copy, and says which database is open when it wanted another', async () => {
  const app = await startApplication({ data });
  const page = await app.window('/dist/index.html');
  // Nothing here stops the second launch: `ended` settles only if it leaves by itself.
  const again = await launch({ data }).ended;
  assert.equal(again.code, 0);
  assert.match(again.log, /Tavelo Bingo is already running; bringing that copy forward\./);

  assert.equal((await launch({ data, parameters: ['--demo'] }).ended).code, 0);
  const box = page.getByRole('alertdialog', { name: 'Tavelo Bingo is already open' });
  await box.getByText('Tavelo Bingo is already open with the live database.').waitFor();
  await box.getByText('To use the demo database, quit Tavelo Bingo first').waitFor();
  // Counted after both launches and once the expected box is up, so a box raised by the plain
  // launch would make it 2.
  assert.equal(await page.getByRole('alertdialog').count(), 1, 'the first launch wanted nothing else');
  await page.keyboard.press('Enter');
  await box.waitFor({ state: 'detached' });
  await app.stop();
});

test('a copy that was killed takes its browser with it and leaves the place free', async () => {
  const killed = await startApplication({ data });
  // SIGKILL can't be caught, so the copy has no chance to tidy its folder. `ended` is awaited so
  // that the next start meets the leftovers of a dead process and not a living one.
  killed.kill('SIGKILL');
  await killed.ended;
  const next = await startApplication({ data });
  assert.doesNotMatch(next.log(), /already running/);
  await next.stop();
});

test('a launch during the quit starts the application again', async () => {
  const app = await startApplication({ data });
  const browser = await app.browserProcess();
  // The quit waits for the browser, which cannot end before it is let go.
  process.kill(browser, 'SIGSTOP');
  app.kill();
  let ended = false;
  // Not awaited, because the loop has to go on launching while the quit is under way and needs
  // just a flag to know when to stop.
  app.ended.then(() => (ended = true));
  // What a launch tells the running copy: a real one may need longer to begin than the quit waits at most. The first may come
  // ahead of the signal.
  while (!ended) {
    // A round opens a fresh connection, sends one line and closes its own half; `text` then waits
    // until the other side is done too. `text` also takes the socket's errors, which would
    // otherwise be thrown in the test process, and they are swallowed because the application may
    // vanish between two rounds.
    const running = connect(join(data, '.launches'));
    running.end('{}\n');
    await text(running).catch(() => {});
    await delay(100);
  }
  // The loop ends with the application, so the browser is still held by the test here. SIGKILL
  // ends a stopped process as well, whereas SIGTERM would stay pending until it is continued.
  process.kill(browser, 'SIGKILL');
  assert.equal((await app.ended).code, 0);
  // `app` is the handle of the process that has just ended, so the copy that came after it is
  // looked up through the folder.
  const [console] = (await lookInto(data)).windows();
  await console?.close();
  await app.allEnded;
});

test('a quit in the middle of a refresh keeps the host signed in', async () => {
  // `asked` tells that a refresh has come in, and `answer` holds the reply back until the test
  // resolves it. Requests for other paths return at once.
  const answer = Promise.withResolvers<void>();
  let asked = false;
  const sandbox = await startSandbox({
    onRequest: ({ path }) => {
      if (path !== '/auth/refresh') return;
      asked = true;
      return answer.promise;
    },
  });
  after(sandbox.close);
  const options = { data: newDataFolder(), environment: { SERVER_URL: sandbox.url } };
  const app = await startApplication(options);
  const page = await app.window('/dist/index.html');
  await createAccount(page);
  sandbox.switches.tokenLife = 1;
  await page.evaluate(`coreAPI.auth.login('ana@crown.example', 'sixteen songs')`);
  // Raised again before the refresh is provoked, so that the 1 is in force for the login alone and
  // a token issued later gets 3600.
  sandbox.switches.tokenLife = 3600;
  // `void` lets `evaluate` return without waiting for the token, which would hang on the reply
  // that is held back. The poll asks again until a request has reached the sandbox.
  await until(() => page.evaluate('void coreAPI.auth.getToken()').then(() => asked), 'the refresh');
  // Subscribed before the signal, as the event could be missed afterwards. The reply goes out once
  // the window has closed, which puts the end of the refresh inside the quit.
  const closed = page.waitForEvent('close');
  app.kill();
  await closed;
  answer.resolve();
  await app.ended;

  // Same folder and same server, but no login: the heading can appear only if the session outlived
  // the quit.
  const next = await startApplication(options);
  await (await next.window('/dist/index.html')).getByRole('heading', { name: 'The Crown' }).waitFor();
  await next.stop();
  await rm(options.data, { recursive: true, force: true, maxRetries: 5 });
});

test('a restored backup opens in a new copy of the same launch, with the host signed in', async () => {
  const app = await startApplication({ data, parameters: ['--demo'] });
  const page = await app.window('/dist/index.html');
  await createAccount(page);
  await page.getByRole('link', { name: 'Backup & Restore' }).click();
  // The chosen name has a dot but no extension: `Friday 23.12` has to become `Friday 23.12.db`,
  // without `.12` being taken for one.
  app.willChoose(join(data, 'Friday 23.12'));
  await page.getByRole('button', { name: 'Back Up Now' }).click();
  await page.getByText('Friday 23.12.db').waitFor();
  // Saved after the backup, so the restored database must lack it; that is why the list is
  // expected to be empty at the end.
  await page.evaluate("coreAPI.playlists.save({ name: 'Too much', videos: [] })");

  app.willChoose(join(data, 'Friday 23.12.db'));
  await page.getByRole('button', { name: 'Restore from Backup' }).click();
  // Comes before the press that ends this browser, because the `lookInto` below is meant for the
  // one that follows.
  forgetBrowser(data);
  await pressToEnd(page.getByRole('button', { name: 'Restore & Restart' }));
  assert.equal((await app.ended).code, 0);
  const restored = await (await lookInto(data)).window('/dist/index.html');
  await restored.getByRole('heading', { name: 'The Crown' }).waitFor();
  assert.deepEqual(await restored.evaluate('coreAPI.playlists.list()'), []);
  await restored.close();
  await app.allEnded;
});

test('a backup takes the place of a damaged database, and the console opens on it', async () => {
  const folder = newDataFolder();
  const app = await startApplication({ data: folder });
  const page = await app.window('/dist/index.html');
  await page.evaluate("coreAPI.playlists.save({ name: 'Friday', videos: [] })");
  app.willChoose(join(folder, 'good.db'));
  await page.evaluate('coreAPI.settings.backupDatabase()');
  await app.stop();

  // Written after the stop, so the application no longer has the file open. The text isn't an
  // SQLite header, so opening fails; an empty or absent file would simply become a new database.
  await writeFile(join(folder, 'tavelo-bingo.db'), 'no database');
  forgetBrowser(folder);
  // `launch` and not `startApplication`, since what comes up is the failure page and no console.
  // The handle is kept to check the exit after the restore.
  const damaged = launch({ data: folder });
  const failure = await (await lookInto(folder, { hasConsole: false })).window('start-failure.html');
  await failure.getByText('The file is damaged.').waitFor();
  forgetBrowser(folder);
  await pressToEnd(failure.getByRole('button', { name: 'Restore Backup' }));
  assert.equal((await damaged.ended).code, 0);
  const restored = await (await lookInto(folder)).window('/dist/index.html');
  const playlists = await restored.evaluate<{ name: string }[]>('coreAPI.playlists.list()');
  assert.deepEqual(
    playlists.map(({ name }) => name),
    ['Friday'],
  );
  await restored.close();
  await damaged.allEnded;
  await rm(folder, { recursive: true, force: true, maxRetries: 5 });
});

test('a start beside a program that keeps the database can be tried again', async () => {
  // The test process plays the other program. `BEGIN EXCLUSIVE` takes the lock at once, without a
  // write, and keeps it until `close` rolls the open transaction back.
  const other = new DatabaseSync(join(data, 'tavelo-bingo.db'));
  other.exec('BEGIN EXCLUSIVE');
  forgetBrowser(data);
  const first = launch({ data });
  const failure = await (await lookInto(data, { hasConsole: false })).window('start-failure.html');
  await failure.getByText('Another program is using the database').waitFor();
  // The lock has to go before the button is pressed, or the second attempt would meet the same
  // failure.
  other.close();
  forgetBrowser(data);
  await pressToEnd(failure.getByRole('button', { name: 'Try Again' }));
  assert.equal((await first.ended).code, 0);
  await (await (await lookInto(data)).window('/dist/index.html')).close();
  await first.allEnded;
});

test('the console comes back when the browser breaks down, and closing it quits', async () => {
  const app = await startApplication();
  // Kills the browser and not the application, whose `ended` must stay open until the new console
  // is closed. `app.window` belongs to the first browser, hence the look into the folder.
  process.kill(await app.browserProcess(), 'SIGKILL');
  const { window } = await lookInto(app.data);
  await (await window('/dist/index.html')).close();
  assert.equal((await app.ended).code, 0);
  await rm(app.data, { recursive: true, force: true, maxRetries: 5 });
});

test('without a browser the start says what to install', async () => {
  const { code, log } = await launch({ data, environment: { TAVELO_BINGO_BROWSER: '', PATH: '' } }).ended;
  assert.equal(code, 1);
  // Anchored at both ends, and `.` matches no line break, so the log must be this one line with no
  // stack trace around it.
  assert.match(log, /^Tavelo Bingo draws its windows .* Install Chromium, Google Chrome or Microsoft Edge.*\n$/);
});
