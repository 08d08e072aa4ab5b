/** Windows without a browser, for tests of what pages are told. Each opens at once and keeps what is pushed to it. */
import './user-data.ts';

import { EventEmitter } from 'node:events';
import { basename, dirname } from 'node:path';
import { mock } from 'node:test';
import { type AppWindow, desktop, type Rectangle, type WindowOptions } from '../../main/shell/index.ts';
import type { WindowEvents } from '../../main/shell/types.ts';

const BOUNDS: Rectangle = { x: 0, y: 0, width: 800, height: 600 };

class StandInWindow extends EventEmitter<WindowEvents> implements AppWindow {
  readonly id = 'stand-in';
  readonly page: string;
  readonly pushes: { channel: string; values: readonly unknown[] }[] = [];
  isLoading = true;
  visible = false;
  closed = false;
  focused = 0;

  constructor({ url }: WindowOptions) {
    super();
    const folder = basename(dirname(url));
    this.page = folder === 'dist' ? basename(url, '.html') : folder;
    setImmediate(() => {
      if (this.closed) return;
      this.isLoading = false;
      this.emit('loaded');
      this.emit('painted');
    });
  }

  deliver(channel: string, values: readonly unknown[]) {
    this.pushes.push({ channel, values });
  }
  bounds = async () => BOUNDS;
  setBounds = async () => {};
  state = async () => 'normal' as const;
  setState = async () => {};
  async show() {
    this.visible = true;
  }
  async focus() {
    this.focused += 1;
  }
  async close() {
    if (this.closed) return;
    this.closed = true;
    this.emit('closed');
  }
}

export type OpenedWindow = StandInWindow;

/** Every window that was opened, in order. The console's page is "index", the Game Window's "game-broadcast". */
export const openedWindows: StandInWindow[] = [];

mock.method(desktop, 'open', async (options: WindowOptions) => {
  const window = new StandInWindow(options);
  openedWindows.push(window);
  return window;
});

/** The open window that shows this page. */
export const windowOf = (page: string): StandInWindow | undefined =>
  openedWindows.find((window) => window.page === page && !window.closed);

/** What the page was told on this channel, oldest first. */
export const toldTo = (page: string, channel: string): unknown[] =>
  (windowOf(page)?.pushes ?? []).filter((push) => push.channel === channel).map(({ values }) => values[0]);
