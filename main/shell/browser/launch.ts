import { spawn } from 'node:child_process';
import { Connection } from './connection.ts';
import { findBrowser, NO_BROWSER } from './find.ts';

/** Keeps the browser to drawing: it asks nothing, offers nothing, calls nobody and never slows a covered window down. */
export const FLAGS: readonly string[] = [
  '--no-first-run',
  '--no-default-browser-check',
  '--hide-crash-restore-bubble',
  '--disable-infobars',
  '--disable-background-networking',
  '--disable-component-update',
  '--disable-sync',
  '--disable-default-apps',
  '--disable-extensions',
  '--disable-domain-reliability',
  '--disable-client-side-phishing-detection',
  '--no-pings',
  '--metrics-recording-only',
  '--disable-search-engine-choice-screen',
  '--disable-prompt-on-repost',
  '--disable-hang-monitor',
  '--disable-breakpad',
  '--autoplay-policy=no-user-gesture-required',
  '--overscroll-history-navigation=0',
  '--disable-pinch',
  '--disable-background-timer-throttling',
  '--disable-renderer-backgrounding',
  '--disable-backgrounding-occluded-windows',
  '--password-store=basic',
  '--use-mock-keychain',
  // The browser refuses to run as root with its sandbox, and would say so in a bar across the first window.
  ...(process.getuid?.() === 0 ? ['--no-sandbox', '--test-type'] : []),
  `--disable-features=${[
    'Translate',
    'TranslateUI',
    'MediaRouter',
    'DialMediaRouteProvider',
    'OptimizationHints',
    'InterestFeedContentSuggestions',
    'CalculateNativeWinOcclusion',
    'HardwareMediaKeyHandling',
    'GlobalMediaControls',
    'AutofillServerCommunication',
    'CertificateTransparencyComponentUpdater',
  ]}`,
];

/** The host's own flags, told apart where white space is followed by "--": a value may hold blanks. */
export const givenFlags = (): string[] =>
  (process.env.TAVELO_BINGO_BROWSER_FLAGS ?? '')
    .trim()
    .split(/\s+(?=--)/)
    .filter(Boolean);

export interface BrowserEnd {
  /** It ended of its own accord, as it does after its last window. */
  orderly: boolean;
  /** It could not be started at all. */
  failure?: Error;
}

export interface LaunchedBrowser {
  connection: Connection;
  processId: number | undefined;
  ended: Promise<BrowserEnd>;
}

/** Starts a browser with a profile of its own. It ends with this process, however that ends. */
export const launchBrowser = (profile: string, flags: readonly string[], firstPage: string): LaunchedBrowser => {
  const program = findBrowser();
  if (!program) throw new Error(NO_BROWSER);
  const browser = spawn(
    program,
    [...FLAGS, '--remote-debugging-pipe', `--user-data-dir=${profile}`, ...flags, firstPage],
    {
      stdio: ['ignore', 'ignore', 'ignore', 'pipe', 'pipe'],
      // In a group of its own, so that Ctrl+C in a terminal reaches the core alone, which then closes the windows in order.
      detached: process.platform !== 'win32',
    },
  );
  const connection = new Connection(browser);
  const ended = new Promise<BrowserEnd>((resolve) => {
    browser.once('exit', (code) => resolve({ orderly: code === 0 }));
    browser.once('error', ({ message }) =>
      resolve({ orderly: false, failure: new Error(`The browser ${program} cannot be started: ${message}`) }),
    );
  });
  return { connection, processId: browser.pid, ended };
};
