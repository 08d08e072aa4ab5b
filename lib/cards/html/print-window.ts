import { setImmediate as nextTurn } from 'node:timers/promises';
import type { CardPageReport } from '../../vendor/card-page/index.ts';

/** One deadline over the whole print, from opening the window to the last byte. */
const PRINT_DEADLINE_MS = 5 * 60 * 1000;

/** A hidden window that shows one page and prints it. What is under way fails when the window ends. */
export interface PrintWindow {
  /** Shows a page whose text comes in parts, each of whole lines. */
  load(html: readonly string[]): Promise<void>;
  /** The value of a function called in the page; a promise's once it settles. */
  call(functionSource: string): Promise<unknown>;
  pdf(): AsyncIterable<Uint8Array>;
  close(): Promise<void>;
}

export interface PrintedPage {
  bytes: Uint8Array;
  report: CardPageReport;
}

const isReport = (report: unknown): report is CardPageReport =>
  Array.isArray((report as CardPageReport | null | undefined)?.failedImages);

/** The whole file in memory that a worker can read as it stands, put together with turns for other work in between. */
const join = async (pieces: AsyncIterable<Uint8Array>): Promise<Uint8Array> => {
  const all = await Array.fromAsync(pieces);
  const bytes = new Uint8Array(new SharedArrayBuffer(all.reduce((sum, { length }) => sum + length, 0)));
  let at = 0;
  for (const piece of all) {
    bytes.set(piece, at);
    at += piece.length;
    await nextTurn();
  }
  return bytes;
};

const print = async (opening: Promise<PrintWindow>, html: readonly string[]): Promise<PrintedPage> => {
  const window = await opening;
  await window.load(html);
  const report = await window.call('() => globalThis.__cardsReady');
  if (!isReport(report)) throw new Error('the card page did not finish laying out.');
  return { bytes: await join(window.pdf()), report };
};

/** Prints a card page in a window of its own, which is gone afterwards however the print ends. */
export const printHtmlToPdf = async (
  html: readonly string[],
  openWindow: () => Promise<PrintWindow>,
  deadlineMs = PRINT_DEADLINE_MS,
): Promise<PrintedPage> => {
  const { promise: deadline, reject } = Promise.withResolvers<never>();
  const minutes = Math.round(deadlineMs / 60_000);
  const timer = setTimeout(
    () => reject(new Error(`printing the cards did not finish within ${minutes} minutes`)),
    deadlineMs,
  );
  const opening = openWindow();
  try {
    return await Promise.race([print(opening, html), deadline]);
  } finally {
    clearTimeout(timer);
    // Not waited for: a window that hangs must not hold the answer back. One that opens late is closed all the same.
    opening.then((window) => window.close()).catch(() => {});
  }
};
