import { announce } from '../events.ts';
import type { AppWindow } from '../shell/index.ts';
import { mainWindow } from './console.ts';
import { openBesideConsole } from './side-windows.ts';
import { soleWindow } from './sole-window.ts';

const requests = soleWindow(async () => {
  const window = await openBesideConsole('requests');
  const changed = () => announce('requests-window-changed');
  window.once('closed', changed);
  changed();
  return window;
});

/** The Join Requests window, while it is open. */
export const requestsWindow = requests.current;
export const closeRequestsWindow = requests.close;

/** The Join Requests window, brought to the front, or opened when the host has closed it. */
export const openRequestsWindow = async (): Promise<AppWindow> => {
  const there = requests.current();
  await there?.focus();
  return there ?? requests.open();
};

/** The same when a player asks to join. The host may be typing a card's number in the console, and goes on there. */
export const showRequestsWindow = async (): Promise<AppWindow> => {
  const there = requests.current();
  if (!there) return requests.open();
  if ((await there.state()) === 'minimized') {
    await there.focus();
    await mainWindow()?.focus();
  }
  return there;
};
