import './user-data.ts';

import { EventEmitter } from 'node:events';
import { mock } from 'node:test';
import { type AppWindow, desktop } from '../../main/shell/index.ts';
import { createMainWindow } from '../../main/windows/index.ts';
import { openPage } from './page.ts';

/** Opens the console as a page without a window, which gets what the core pushes to the console. */
export const openConsole = async () => {
  const page = openPage();
  const window = Object.assign(new EventEmitter(), page.window) as unknown as AppWindow;
  const opening = mock.method(desktop, 'open', async () => window);
  await createMainWindow();
  opening.mock.restore();
  return page;
};
