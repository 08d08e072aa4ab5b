import type { ChildProcess } from 'node:child_process';
import { setTimeout as delay } from 'node:timers/promises';
import { takeTurns } from '../../../lib/common/take-turns.ts';
import { BrowserGone } from '../browser/connection.ts';
import type { BrowserWindow } from './window.ts';

export interface Arrangement {
  /** The window it stays above. */
  above?: BrowserWindow | undefined;
  modal: boolean;
  /** Left out of the taskbar. */
  bare?: boolean | undefined;
  /** "#rrggbb", shown where the browser has drawn nothing yet. */
  background?: string | undefined;
}

/** What a system's own interface does with one window, found among a process's windows by its title. */
export interface WindowSystem {
  find(processId: number, title?: string): number | bigint | undefined;
  stayAbove(window: number | bigint, parent: number | bigint, modal: boolean): void;
  leaveTaskbar(window: number | bigint): void;
  isThere(window: number | bigint): boolean;
  setBackground?(window: number | bigint, colour: string): void;
}

const windowSystem = async (): Promise<WindowSystem | undefined> => {
  if (process.platform === 'linux' && process.env.DISPLAY) return (await import('./x11.ts')).x11;
  if (process.platform === 'win32') return (await import('./win32.ts')).win32;
};

interface TitledPage {
  document: { title: string };
}

const titlePage = (title: string) => {
  const { document } = globalThis as unknown as TitledPage;
  const before = document.title;
  document.title = title || before;
  return before;
};

/** One at a time: windows that open together would be taken for each other. */
const inTurn = takeTurns();
let searches = 0;

/** Two windows may have the same title, so this one gets marks behind its own that nobody sees, until it is found. */
const findWindow = (system: WindowSystem, processId: number, window: BrowserWindow) =>
  inTurn(async () => {
    searches += 1;
    // The system may still show the marks of the search before.
    const mark = '\u200B'.repeat(1 + (searches % 8));
    const title = await window.callInPage(titlePage, '');
    await window.callInPage(titlePage, title + mark);
    try {
      for (let attempt = 0; attempt < 50; attempt++) {
        const found = system.find(processId, title + mark);
        if (found) return found;
        await delay(10);
      }
    } finally {
      await window.callInPage(titlePage, title);
    }
  });

const LOOKS_EVERY_MS = 1000;

/** The browser does not notice when another program takes a window away, and its parent would wait for it for ever. */
const closeOnceGone = (system: WindowSystem, own: number | bigint, window: BrowserWindow) => {
  const looking = setInterval(() => {
    if (system.isThere(own)) return;
    clearInterval(looking);
    window.close();
  }, LOOKS_EVERY_MS).unref();
};

/** The browser cannot ask these things of the system, so they are asked past it. A window is usable without them. */
export const arrangeWindow = async (
  processId: number | undefined,
  window: BrowserWindow,
  { above, modal, bare, background }: Arrangement,
) => {
  try {
    const system = await windowSystem();
    if (!system || !processId) return;
    const own = await findWindow(system, processId, window);
    const parent = above && (await findWindow(system, processId, above));
    if (own && parent) system.stayAbove(own, parent, modal);
    if (own && modal) closeOnceGone(system, own, window);
    if (own && bare) system.leaveTaskbar(own);
    if (own && background) system.setBackground?.(own, background);
  } catch (error) {
    if (!(error instanceof BrowserGone)) console.warn('The system did not arrange a window:', error);
  }
};

/** The window of another program takes its time to show. On Windows choosers see to their place themselves. */
export const arrangeProgram = async (processId: number | undefined, parent: BrowserWindow, program: ChildProcess) => {
  try {
    const system = process.platform === 'linux' && (await windowSystem());
    if (!system || !processId || !program.pid) return;
    const above = await findWindow(system, processId, parent);
    while (above && program.exitCode === null && program.signalCode === null) {
      const own = system.find(program.pid);
      if (own) return system.stayAbove(own, above, true);
      await delay(50);
    }
  } catch (error) {
    if (!(error instanceof BrowserGone)) console.warn('The system did not arrange a window:', error);
  }
};
