/** The whole application as `npm start` runs it, headless, seen through its own windows. */
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { existsSync, mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { delimiter, join, resolve } from 'node:path';
import { type Browser, chromium, type Locator, type Page } from 'playwright-core';
import { PATIENCE, until } from './until.ts';

export { until };

export interface LaunchOptions {
  /** The program of a package, in place of these sources. */
  program?: string;
  /** The user-data folder; a second start on the same one finds what the first one kept. */
  data?: string;
  parameters?: readonly string[];
  environment?: Record<string, string>;
  displays?: string;
}

export interface Launch {
  readonly data: string;
  /** Everything it wrote so far. */
  log(): string;
  readonly ended: Promise<{ code: number | null; log: string }>;
  /** Once the copies that it started in its place have ended as well: they write where it wrote. */
  readonly allEnded: Promise<unknown>;
  kill(signal?: NodeJS.Signals): void;
}

export interface Windows {
  /** The window whose page's address holds this text, once it is there. */
  window(address: string): Promise<Page>;
  windows(): Page[];
  /** The process that draws them. */
  browserProcess(): Promise<number>;
}

export interface Application extends Launch, Windows {
  /** What the system's file chooser answers from now on; nothing is a cancel. */
  willChoose(path: string): void;
  stop(): Promise<void>;
}

const LAPTOP = '{0,0 1280x720 label=Laptop isInternal=1}';
const PROJECTOR = '{1280,0 1920x1080 label=Projector}';

const ENTRY = resolve(import.meta.dirname, '..', '..', 'scripts', 'run.ts');

export const newDataFolder = (): string => mkdtempSync(join(tmpdir(), 'tavelo-bingo-run-'));
const programs = (data: string) => join(data, 'programs');
const portFile = (data: string) => join(data, 'browser', 'DevToolsActivePort');

export const launch = (options: LaunchOptions = {}): Launch => {
  const { program, data = newDataFolder(), parameters = [], environment = {}, displays = LAPTOP + PROJECTOR } = options;
  const application = spawn(program ?? process.execPath, [...(program ? [] : [ENTRY]), ...parameters], {
    stdio: ['ignore', 'pipe', 'pipe'],
    env: {
      ...process.env,
      TAVELO_BINGO_USER_DATA: data,
      TAVELO_BINGO_CLAIM_PORT: '0',
      TAVELO_BINGO_BROWSER_FLAGS: `--headless=new --remote-debugging-port=0 --screen-info=${displays}`,
      PATH: `${programs(data)}${delimiter}${process.env.PATH}`,
      ...environment,
    },
  });
  const output: Buffer[] = [];
  for (const stream of [application.stdout, application.stderr]) stream.on('data', (part) => output.push(part));
  const log = () => Buffer.concat(output).toString();
  const ended = new Promise<{ code: number | null; log: string }>((done) =>
    application.once('exit', (code) => done({ code, log: log() })),
  );
  const allEnded = once(application, 'close');
  return { data, log, ended, allEnded, kill: (signal) => application.kill(signal) };
};

/** Before another copy starts on the folder: nobody is to look into the browser of the one before. */
export const forgetBrowser = (data: string) => rmSync(portFile(data), { force: true });

/** Looks into the windows of the application that runs on this folder, whoever started it: once the console answers, if there is one. */
export const lookInto = async (data: string, { hasConsole = true } = {}): Promise<Windows> => {
  const connect = async (): Promise<Browser | undefined> => {
    if (!existsSync(portFile(data))) return;
    const [port] = readFileSync(portFile(data), 'utf8').split('\n');
    return chromium.connectOverCDP(`http://127.0.0.1:${port}`).catch(() => undefined);
  };
  const browser = await until(connect, 'the browser');
  for (const context of browser.contexts()) context.setDefaultTimeout(PATIENCE);
  const windows = () => browser.contexts().flatMap((context) => context.pages());
  const window = (address: string) =>
    until(() => windows().find((page) => page.url().includes(address)), `a window at ${address}`);
  const browserProcess = async () => {
    const session = await browser.newBrowserCDPSession();
    const { processInfo } = await session.send('SystemInfo.getProcessInfo');
    return processInfo.find(({ type }) => type === 'browser')?.id ?? 0;
  };
  if (!hasConsole) return { windows, window, browserProcess };
  // The page is there before the core is.
  const console = await window('/dist/index.html');
  await until(() => console.evaluate(`'coreAPI' in globalThis`).catch(() => false), 'the core');
  return { windows, window, browserProcess };
};

/** Stands in for the system's chooser: answers with what lies in a file beside it. */
const putChooser = (folder: string) => {
  mkdirSync(folder, { recursive: true });
  const answer = join(folder, 'answer');
  writeFileSync(join(folder, 'zenity'), `#!/bin/sh\ntest -s "${answer}" && cat "${answer}"\n`, { mode: 0o755 });
  return (path: string) => writeFileSync(answer, path);
};

export const startApplication = async (options: LaunchOptions = {}): Promise<Application> => {
  const data = options.data ?? newDataFolder();
  const willChoose = putChooser(programs(data));
  forgetBrowser(data);
  const launched = launch({ ...options, data });
  const stop = async () => {
    launched.kill();
    await launched.ended;
  };
  try {
    return { ...launched, ...(await lookInto(data)), willChoose, stop };
  } catch (error) {
    await stop();
    throw new Error(`The application did not start:\n${launched.log()}`, { cause: error });
  }
};

/** Presses a button that ends the browser it is drawn by, which may be gone before it has confirmed the press. */
export const pressToEnd = (button: Locator) => Promise.any([button.page().waitForEvent('close'), button.click()]);

/** Creates the account of a new host, as they would, and waits until they are at Home. */
export const createAccount = async (page: Page) => {
  await page.getByRole('button', { name: 'Create an Account' }).click();
  await page.getByLabel('Business name').fill('The Crown');
  await page.getByLabel('First name').fill('Ana');
  await page.getByLabel('Last name').fill('Silva');
  await page.getByLabel('Email').fill('ana@crown.example');
  await page.getByLabel('Choose a password').fill('sixteen songs');
  await page.keyboard.press('Enter');
  await page.getByRole('heading', { name: 'The Crown' }).waitFor();
};
