// From the command to the console, against an empty window of the same browser: to its first paint, and to the first thing on it.
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { existsSync, mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { setTimeout as delay } from 'node:timers/promises';
import { chromium } from 'playwright-core';
import { findBrowser } from '../main/shell/browser/find.ts';
import { FLAGS } from '../main/shell/browser/launch.ts';
import { median } from '../test/support/timing.ts';

/**
 * Starts the application and an empty browser window in turn, each with its own profile folder
 * that is kept between turns. For each start, timeStart launches the program, and paints connects
 * to its browser over the debugging port and reads when the page was painted. Each kind of paint
 * has its own median, ratio and limit, and exceeding one sets the exit code.
 */
const LIMITS = { 'first-paint': 1.5, 'first-contentful-paint': 2.2 };
const TURNS = 11;

type Paint = keyof typeof LIMITS;
type Times = Record<Paint, number>;

const folder = mkdtempSync(join(tmpdir(), 'tavelo-bingo-bench-'));
/**
 * Both sides get these flags, so they paint on the same screen. Port 0 lets the browser pick a
 * free port, which it writes to DevToolsActivePort in its profile.
 */
const view = ['--headless=new', '--remote-debugging-port=0', '--screen-info={0,0 1280x720 label=Laptop isInternal=1}'];

/** When the page was painted, by the clock that the command was started by. */
const paints = async (profile: string, address: string): Promise<Times> => {
  const portFile = join(profile, 'DevToolsActivePort');
  while (!existsSync(portFile)) await delay(20);
  // The first line of the file is the port number.
  const browser = await chromium.connectOverCDP(`http://127.0.0.1:${readFileSync(portFile, 'utf8').split('\n')[0]}`);
  try {
    for (;;) {
      const page = browser
        .contexts()[0]
        ?.pages()
        .find((open) => open.url().includes(address));
      // The page may not be open yet, or may navigate during the call. Both give undefined, and
      // the loop tries again.
      const times = await page
        ?.evaluate(
          `Object.fromEntries(performance.getEntriesByType('paint')
            .map(({ name, startTime }) => [name, performance.timeOrigin + startTime]))`,
        )
        .catch(() => undefined);
      // The first paint never comes after the first contentful one, so once this entry exists both
      // are there. The times are timeOrigin plus startTime, milliseconds of the wall clock: 5000 +
      // 120 = 5120, which for a command begun at 4700 makes 420 ms.
      if ((times as Times | undefined)?.['first-contentful-paint']) return times as Times;
      await delay(20);
    }
  } finally {
    // Ends only the connection, as the browser was not launched through Playwright; timeStart
    // stops the program itself.
    await browser.close();
  }
};

const timeStart = async (program: string, parameters: string[], environment: object, profile: string, page: string) => {
  // The profile is used again, and a port file left from the last start would send paints to a
  // port that no longer answers. On the first start there is none, which force allows.
  rmSync(join(profile, 'DevToolsActivePort'), { force: true });
  const begun = Date.now();
  const started = spawn(program, parameters, { stdio: 'ignore', env: { ...process.env, ...environment } });
  const painted = await paints(profile, page);
  started.kill();
  // The next start uses the same profile, so this process has to be gone first.
  await once(started, 'exit');
  return {
    'first-paint': painted['first-paint'] - begun,
    'first-contentful-paint': painted['first-contentful-paint'] - begun,
  };
};

const startApplication = () =>
  timeStart(
    process.execPath,
    [join(import.meta.dirname, '..', 'scripts', 'run.ts')],
    {
      TAVELO_BINGO_USER_DATA: join(folder, 'data'),
      TAVELO_BINGO_BROWSER_FLAGS: view.join(' '),
      NODE_COMPILE_CACHE: join(folder, 'compiled'),
    },
    join(folder, 'data', 'browser'),
    '/dist/index.html',
  );

const startEmptyWindow = () =>
  timeStart(
    findBrowser() ?? '',
    [...FLAGS, ...view, `--user-data-dir=${join(folder, 'empty')}`, '--app=data:text/html,<title>Empty</title>Empty'],
    {},
    join(folder, 'empty'),
    'data:',
  );

// The first start of each makes its files.
await startApplication();
await startEmptyWindow();
const applications: Times[] = [];
const windows: Times[] = [];
for (let turn = 0; turn < TURNS; turn++) {
  // Alternating the two lets a slow spell of the computer fall on both sides.
  applications.push(await startApplication());
  windows.push(await startEmptyWindow());
}
rmSync(folder, { recursive: true, force: true, maxRetries: 5 });

for (const [paint, limit] of Object.entries(LIMITS) as [Paint, number][]) {
  const application = median(applications.map((times) => times[paint]));
  const window = median(windows.map((times) => times[paint]));
  const ratio = application / window;
  console.log(
    `start to ${paint}: ${ratio.toFixed(2)} (${limit}); ${application.toFixed(0)} ms, empty window ${window.toFixed(0)} ms`,
  );
  // Sets the code without leaving, so the other paint is still reported.
  if (ratio > limit) process.exitCode = 1;
}
