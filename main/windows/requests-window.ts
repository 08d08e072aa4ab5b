import type { AppWindow } from '../shell/index.ts';
import { openAboveConsole } from './above-console.ts';
import { overConsole } from './venue.ts';

let open: Promise<AppWindow> | null = null;

const create = async () => {
  const window = await openAboveConsole('requests', await overConsole({ width: 600, height: 480 }));
  window.once('closed', () => {
    open = null;
  });
  return window;
};

/** The Join Requests window, brought to the front, or opened when the host has closed it. */
export const openRequestsWindow = async (): Promise<AppWindow> => {
  if (open) {
    const window = await open;
    await window.focus();
    return window;
  }
  open = create();
  open.catch(() => {
    open = null;
  });
  return open;
};

/** The Join Requests window, while there is one. */
export const requestsWindow = async (): Promise<AppWindow | null> => open;

export const closeRequestsWindow = async () => (await open)?.close();
