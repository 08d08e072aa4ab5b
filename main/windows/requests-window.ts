import type { AppWindow } from '../shell/index.ts';
import { openAboveConsole } from './above-console.ts';
import { soleWindow } from './sole-window.ts';
import { overConsole } from './venue.ts';

const requests = soleWindow(async () =>
  openAboveConsole('requests', { bounds: await overConsole({ width: 600, height: 480 }) }),
);

/** The Join Requests window, while it is open. */
export const requestsWindow = requests.current;
export const closeRequestsWindow = requests.close;

/** The Join Requests window, brought to the front, or opened when the host has closed it. */
export const openRequestsWindow = async (): Promise<AppWindow> => {
  const there = requests.current();
  await there?.focus();
  return there ?? requests.open();
};
