import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { existsSync, mkdtempSync, readFileSync } from 'node:fs';
import { rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join, resolve } from 'node:path';
import { setTimeout as delay } from 'node:timers/promises';
import { type Browser, chromium, type Page } from 'playwright-core';

const LAPTOP = '{0,0 1280x720 label=Laptop isInternal=1}';
const PROJECTOR = '{1280,0 1920x1080 label=Projector}';

export interface StartOptions {
  /** The user-data folder, for a second start on the same one. */
  data?: string;
  parameters?: readonly string[];
  environment?: Record<string, string>;
  displays?: string;
}

/** The whole application as `npm start` runs it, headless, seen through its own windows. */
export interface Application {
  readonly data: string;
  readonly processId: number;
  /** Everything it wrote so far. */
  log(): string;
  /** The window whose page's address holds this text, once it is there. */
  window(address: string): Promise<Page>;
  windows(): Page[];
  /** Its exit code. */
  ended: Promise<number | null>;
  stop(): Promise<void>;
}

const until = async <Value>(look: () => Value | undefined | Promise<Value | undefined>, what: string) => {
  for (let attempt = 0; attempt < 300; attempt++) {
    const found = await look();
    if (found) return found;
    await delay(50);
  }
  throw new Error(`Waited in vain for ${what}`);
};

export const newDataFolder = (): string => mkdtempSync(join(tmpdir(), 'tavelo-bingo-run-'));

const connectTo = async (portFile: string): Promise<Browser | undefined> => {
  if (!existsSync(portFile)) return;
  const port = readFileSync(portFile, 'utf8').split('\n')[0];
  return chromium.connectOverCDP(`http://127.0.0.1:${port}`).catch(() => undefined);
};

export const startApplication = async (options: StartOptions = {}): Promise<Application> => {
  const { data = newDataFolder(), parameters = [], environment = {}, displays = LAPTOP + PROJECTOR } = options;
  const portFile = join(data, 'browser', 'DevToolsActivePort');
  await rm(portFile, { force: true });
  const entry = resolve(import.meta.dirname, '..', '..', 'scripts', 'run.ts');
  const application = spawn(process.execPath, [entry, ...parameters], {
    stdio: ['ignore', 'pipe', 'pipe'],
    env: {
      ...process.env,
      TAVELO_BINGO_USER_DATA: data,
      TAVELO_BINGO_BROWSER_FLAGS: `--headless=new --remote-debugging-port=0 --screen-info=${displays}`,
      ...environment,
    },
  });
  const output: Buffer[] = [];
  for (const stream of [application.stdout, application.stderr]) stream.on('data', (part) => output.push(part));
  const log = () => Buffer.concat(output).toString();
  const ended = once(application, 'exit').then(([code]) => code as number | null);

  let browser: Browser;
  const windows = () => browser.contexts().flatMap((context) => context.pages());
  const running: Application = {
    data,
    processId: application.pid ?? 0,
    log,
    windows,
    window: (address) => until(() => windows().find((page) => page.url().includes(address)), `a window at ${address}`),
    ended,
    async stop() {
      application.kill();
      await ended;
    },
  };
  try {
    browser = await until(() => connectTo(portFile), 'the browser');
    await running.window('/dist/index.html');
  } catch (error) {
    await running.stop();
    throw new Error(`The application did not start:\n${log()}`, { cause: error });
  }
  return running;
};
