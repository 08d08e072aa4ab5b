// From the command to the console's first paint, against an empty window of the same browser.
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { existsSync, mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { setTimeout as delay } from 'node:timers/promises';
import { chromium } from 'playwright-core';
import { findBrowser } from '../main/shell/browser/find.ts';
import { FLAGS } from '../main/shell/browser/launch.ts';

const LIMIT = 1.5;
const TURNS = 11;

const folder = mkdtempSync(join(tmpdir(), 'tavelo-bingo-bench-'));
const view = ['--headless=new', '--remote-debugging-port=0', '--screen-info={0,0 1280x720 label=Laptop isInternal=1}'];

/** When the page was first painted, by the clock that the command was started by. */
const firstPaint = async (profile: string, address: string): Promise<number> => {
  const portFile = join(profile, 'DevToolsActivePort');
  while (!existsSync(portFile)) await delay(20);
  const browser = await chromium.connectOverCDP(`http://127.0.0.1:${readFileSync(portFile, 'utf8').split('\n')[0]}`);
  try {
    for (;;) {
      const page = browser
        .contexts()[0]
        ?.pages()
        .find((open) => open.url().includes(address));
      const paint = await page
        ?.evaluate('performance.timeOrigin + performance.getEntriesByName("first-paint")[0]?.startTime')
        .catch(() => undefined);
      if (typeof paint === 'number' && paint > 0) return paint;
      await delay(20);
    }
  } finally {
    await browser.close();
  }
};

const timeStart = async (program: string, parameters: string[], environment: object, profile: string, page: string) => {
  rmSync(join(profile, 'DevToolsActivePort'), { force: true });
  const begun = Date.now();
  const started = spawn(program, parameters, { stdio: 'ignore', env: { ...process.env, ...environment } });
  const painted = await firstPaint(profile, page);
  started.kill();
  await once(started, 'exit');
  return painted - begun;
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

const median = (times: number[]) => times.sort((a, b) => a - b)[times.length >> 1] ?? Number.NaN;

// The first start of each makes its files.
await startApplication();
await startEmptyWindow();
const applications: number[] = [];
const windows: number[] = [];
for (let turn = 0; turn < TURNS; turn++) {
  applications.push(await startApplication());
  windows.push(await startEmptyWindow());
}
rmSync(folder, { recursive: true, force: true, maxRetries: 5 });

const [application, window] = [median(applications), median(windows)];
const ratio = application / window;
console.log(
  `start to first paint: ${ratio.toFixed(2)} (${LIMIT}); ${application.toFixed(0)} ms, empty window ${window.toFixed(0)} ms`,
);
process.exit(ratio <= LIMIT ? 0 : 1);
