/*
 * Opens application windows in a headless browser with two simulated screens and runs scripts in
 * their pages. The browser flags are set while this module loads, before a test can call
 * `openTestWindow`, whose window `inPage` then takes. A single `after` hook quits the desktop.
 */
import './user-data.ts';

import { once } from 'node:events';
import { join } from 'node:path';
import { after } from 'node:test';
import { type AppWindow, applicationFolder, desktop, fileUrl, type WindowOptions } from '../../main/shell/index.ts';
import type { BrowserWindow } from '../../main/shell/windows/window.ts';

export const LAPTOP = '{0,0 1280x720 label=Laptop isInternal=1}';
/**
 * Starts at x 1280, where the laptop's width ends, so the screens touch without overlapping.
 */
export const PROJECTOR = '{1280,0 1920x1080 label=Projector}';

process.env.TAVELO_BINGO_BROWSER_FLAGS = `--headless=new --screen-info=${LAPTOP}${PROJECTOR}`;
after(() => desktop.quit());

/** A page of the application that does nothing of its own. */
const EMPTY_PAGE = fileUrl(join(applicationFolder, 'main', 'shell', 'windows', 'blank.html'));

export const openTestWindow = async (options: Partial<WindowOptions> = {}): Promise<AppWindow> => {
  const window = await desktop.open({ url: EMPTY_PAGE, bridge: 'console', ...options });
  await once(window, 'loaded');
  return window;
};

/** Runs a script as the page's own would run, and answers with its value. */
export const inPage = async (window: AppWindow, script: string): Promise<unknown> => {
  const { result, exceptionDetails } = await (window as BrowserWindow).session.send('Runtime.evaluate', {
    expression: script,
    awaitPromise: true,
    returnByValue: true,
    userGesture: true,
  });
  // A script that throws still gets an ordinary reply, so its error has to be raised here.
  if (exceptionDetails) throw new Error(exceptionDetails.exception?.description ?? exceptionDetails.text);
  return result.value;
};
