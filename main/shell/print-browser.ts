import { mkdtempSync, rmSync } from 'node:fs';
import { rm } from 'node:fs/promises';
import type { PrintWindow } from '../../lib/cards/html/print-window.ts';
import type { Session } from './browser/connection.ts';
import { launchBrowser } from './browser/launch.ts';
import { userDataPath } from './paths.ts';

const PIECE = 512 * 1024;

/** Pieces small enough that other work gets its turn between them; none ends within a character. */
function* pieces(parts: readonly string[]) {
  let text = '';
  for (const part of parts) {
    text += `${part}\n`;
    while (text.length >= PIECE) {
      const end = /[\uD800-\uDBFF]/.test(text.charAt(PIECE - 1)) ? PIECE - 1 : PIECE;
      yield text.slice(0, end);
      text = text.slice(end);
    }
  }
  yield text;
}

async function* printed(page: Session): AsyncIterable<Uint8Array> {
  const { stream } = await page.send('Page.printToPDF', {
    preferCSSPageSize: true,
    printBackground: true,
    transferMode: 'ReturnAsStream',
  });
  if (!stream) throw new Error('The browser printed nothing');
  for (;;) {
    const { data, base64Encoded, eof } = await page.send('IO.read', { handle: stream, size: PIECE });
    if (data) yield Buffer.from(data, base64Encoded ? 'base64' : 'utf8');
    if (eof) break;
  }
  page.tell('IO.close', { handle: stream });
}

const evaluate = async (page: Session, expression: string): Promise<unknown> => {
  const { result, exceptionDetails } = await page.send('Runtime.evaluate', {
    expression,
    awaitPromise: true,
    returnByValue: true,
  });
  if (exceptionDetails) throw new Error(exceptionDetails.exception?.description ?? exceptionDetails.text);
  return result.value;
};

let swept = false;

/** A profile for one print. A run that ended in the middle of one leaves its profile to the next run. */
const newProfile = (): string => {
  if (!swept) rmSync(userDataPath('printing'), { recursive: true, force: true, maxRetries: 5 });
  swept = true;
  return mkdtempSync(userDataPath('printing', 'print-'));
};

/** Starts a browser of its own for one print: the one that draws the windows has no page that is out of sight. */
export const openPrintBrowser = async (): Promise<PrintWindow> => {
  const profile = newProfile();
  const { connection, ended } = launchBrowser(profile, ['--headless=new'], 'about:blank');
  const cleanedUp = ended.then(() => rm(profile, { recursive: true, force: true, maxRetries: 5 })).catch(() => {});

  const opened = new Promise<Session>((resolve) =>
    connection.on('page', (session) => session.target?.type === 'page' && resolve(session)),
  );
  connection.browser.tell('Target.setAutoAttach', { autoAttach: true, waitForDebuggerOnStart: false, flatten: true });
  const page = await Promise.race([opened, ended]);
  if ('orderly' in page) throw new Error('The browser for printing did not start');

  page.on('Fetch.requestPaused', ({ requestId }) =>
    page.tell('Fetch.failRequest', { requestId, errorReason: 'BlockedByClient' }),
  );
  await page.send('Fetch.enable', { patterns: [{ urlPattern: '*' }] });
  await page.send('Page.enable');
  // A page that ran out of memory answers nothing more; without its browser, what waits for it fails at once.
  page.on('Inspector.targetCrashed', () => connection.browser.tell('Browser.close'));
  await page.send('Inspector.enable');

  return {
    async load(html) {
      const loaded = new Promise<void>((resolve) => page.once('Page.loadEventFired', () => resolve()));
      await evaluate(page, 'void document.open()');
      for (const piece of pieces(html)) await evaluate(page, `void document.write(${JSON.stringify(piece)})`);
      await evaluate(page, 'void document.close()');
      await Promise.race([loaded, ended]);
    },
    call: (functionSource) => evaluate(page, `(${functionSource})()`),
    pdf: () => printed(page),
    async close() {
      connection.browser.tell('Browser.close');
      await cleanedUp;
    },
  };
};
