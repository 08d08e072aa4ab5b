import type { BrowserWindow } from './window.ts';

export interface Arrangement {
  /** The window it stays above. */
  above?: BrowserWindow | undefined;
  modal: boolean;
  /** Left out of the taskbar. */
  bare?: boolean | undefined;
}

/** What a system's own interface does with one window, found among a process's windows by its title. */
export interface WindowSystem {
  find(processId: number, title: string): number | bigint | undefined;
  stayAbove(window: number | bigint, parent: number | bigint, modal: boolean): void;
  leaveTaskbar(window: number | bigint): void;
}

const windowSystem = async (): Promise<WindowSystem | undefined> => {
  if (process.platform === 'linux' && process.env.DISPLAY) return (await import('./x11.ts')).x11;
  if (process.platform === 'win32') return (await import('./win32.ts')).win32;
};

const titleOf = async (window: BrowserWindow) =>
  (await window.session.connection.browser.send('Target.getTargetInfo', { targetId: window.id })).targetInfo.title;

/** The browser cannot ask these things of the system, so they are asked past it. A window is usable without them. */
export const arrangeWindow = async (
  processId: number | undefined,
  window: BrowserWindow,
  { above, modal, bare }: Arrangement,
) => {
  try {
    const system = await windowSystem();
    if (!system || !processId) return;
    const own = system.find(processId, await titleOf(window));
    const parent = above && system.find(processId, await titleOf(above));
    if (own && parent) system.stayAbove(own, parent, modal);
    if (own && bare) system.leaveTaskbar(own);
  } catch (error) {
    console.warn('The system did not arrange a window:', error);
  }
};
