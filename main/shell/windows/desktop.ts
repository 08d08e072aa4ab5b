import type { ChildProcess } from 'node:child_process';
import { EventEmitter } from 'node:events';
import { setTimeout as delay } from 'node:timers/promises';
import { isDeepStrictEqual } from 'node:util';
import { takeTurns } from '../../../lib/common/take-turns.ts';
import { BrowserGone, type Session } from '../browser/connection.ts';
import type { LaunchedBrowser } from '../browser/launch.ts';
import { drawsOnScreen, isFirstPage, launchWindowBrowser } from '../browser/window-browser.ts';
import type { AppWindow, Display, WindowOptions } from '../types.ts';
import { displayFrom } from './displays.ts';
import { BrowserWindow, type Surroundings } from './window.ts';

interface DesktopEvents {
  /** The last window was closed by the host. */
  'all-closed': [];
  /** The browser broke down and took every window with it. */
  'browser-crashed': [];
  /** Displays were added, removed or rearranged; told once for each step of a change. */
  'displays-changed': [kind: 'added' | 'removed' | 'changed'];
}

/** How long a page is waited for when another one can be asked, and when it is the last. */
const OPENS_WITHIN_MS = 3000;
const OPENS_AT_LATEST_MS = 30_000;

/** The first window starts full screen. It becomes the console, and is given that one's size before the page is laid out. */
const leaveKiosk = async ({ connection, target }: Session) => {
  const { windowId } = await connection.browser.send('Browser.getWindowForTarget', { targetId: target?.targetId });
  for (const windowState of ['normal', 'maximized'] as const) {
    connection.browser.tell('Browser.setWindowBounds', { windowId, bounds: { windowState } });
  }
};

/** The browser behind all windows: started on demand, and started again after a crash. */
class Desktop extends EventEmitter<DesktopEvents> implements Surroundings {
  /** From the one the host worked in last to the one left alone longest. */
  #windows: BrowserWindow[] = [];
  #running: Promise<LaunchedBrowser> | undefined;
  /** The window that a new browser opens by itself, until the application asks for its first one. */
  #firstPage: Session | undefined;
  #expected: ((session: Session) => void) | undefined;
  #inTurn = takeTurns();
  /** As they were when a change was last looked for. */
  #displays: Display[] = [];
  #lostWindows = false;
  #ending = false;

  /** Starts the browser, so that the first window finds it there. */
  start(): Promise<LaunchedBrowser> {
    this.#running ??= this.#launch().catch((error) => {
      this.#running = undefined;
      throw error;
    });
    return this.#running;
  }

  async #launch(): Promise<LaunchedBrowser> {
    for (let attempt = 1; ; attempt++) {
      const browser = launchWindowBrowser();
      const { connection, ended } = browser;
      const firstPage = new Promise<Session>((resolve) => {
        connection.on('page', (session) => this.#meet(session, resolve));
      });
      connection.browser.tell('Target.setAutoAttach', {
        autoAttach: true,
        waitForDebuggerOnStart: true,
        flatten: true,
      });
      // Everything that is not named is refused from then on.
      connection.browser.tell('Browser.grantPermissions', {
        permissions: ['windowManagement', 'clipboardSanitizedWrite'],
      });
      connection.browser.tell('Browser.setDownloadBehavior', { behavior: 'deny' });
      const first = await Promise.race([firstPage, ended]);
      if (!('orderly' in first)) {
        this.#firstPage = first;
        first.once('detached', () => {
          if (this.#firstPage !== first) return;
          this.#firstPage = undefined;
          this.#lastWindowGone(first);
        });
        leaveKiosk(first).catch(() => {});
        ended.then(({ orderly }) => this.#browserEnded(orderly));
        return browser;
      }
      if (first.failure) throw first.failure;
      // The browser of a run that was just killed may still hold the profile; it ends within a moment.
      if (attempt === 20) throw new Error('The browser ends as soon as it is started');
      await delay(100);
    }
  }

  /** A page that appeared: the one the shell asked for, the browser's first, or one that nobody ordered. */
  #meet(session: Session, first: (session: Session) => void) {
    if (session.target?.type === 'page') {
      if (this.#expected) this.#expected(session);
      else if (this.#windows.length === 0 && !this.#firstPage) first(session);
      else session.connection.browser.tell('Target.closeTarget', { targetId: session.target.targetId });
    }
    session.tell('Runtime.runIfWaitingForDebugger');
  }

  #lastWindowGone({ connection }: Session) {
    if (this.#ending) return;
    // When the browser went first, how it ended tells whether the host closed it.
    if (connection.gone) this.#lostWindows = true;
    else this.emit('all-closed');
  }

  #browserEnded(orderly: boolean) {
    this.#running = undefined;
    this.#firstPage = undefined;
    const lostWindows = this.#lostWindows;
    this.#lostWindows = false;
    if (this.#ending) return;
    if (!orderly) this.emit('browser-crashed');
    else if (lostWindows) this.emit('all-closed');
  }

  /** Opens a window and starts to load its page. Windows open one after another. */
  open(options: WindowOptions): Promise<AppWindow> {
    return this.#inTurn(() => this.#open(options));
  }

  async #open(options: WindowOptions): Promise<AppWindow> {
    await this.start();
    const front = this.#windows[0];
    const first = this.#firstPage;
    this.#firstPage = undefined;
    const inPlace = !!first && isFirstPage(options.url);
    const window = first ? this.#adopt(first, options, inPlace) : await this.#popUp(options);
    if (options.hidden) await front?.focus();
    // Neither is waited for: whoever opens the window still has to hear that its page loaded.
    else window.show();
    // Whoever opens it would wait for its end in vain, and take it for open ever after.
    if (window.closed) throw new Error('The window closed while it was opened');
    if (!inPlace) window.load();
    return window;
  }

  /** Only a window opened by a page comes without an address bar and stands where it was told to. */
  async #popUp(options: WindowOptions): Promise<BrowserWindow> {
    // What is to stay hidden starts as small as the system allows, in the corner that it will grow from.
    const { x: left, y: top, width, height } = { ...options.bounds, ...(options.hidden && { width: 1, height: 1 }) };
    const place = Object.entries({ left, top, width, height }).flatMap(([name, value]) =>
      value === undefined ? [] : `${name}=${Math.round(value)}`,
    );
    const expression = `void window.open('about:blank', '', 'popup,noopener,${place}')`;
    const openers = this.#windows.filter(({ broken }) => !broken);
    for (const opener of openers) {
      const { promise, resolve } = Promise.withResolvers<BrowserWindow | undefined>();
      this.#expected = (opened) => {
        this.#expected = undefined;
        resolve(this.#adopt(opened, options));
      };
      // A page that is just closing or breaking down opens nothing, and may not say so. Another one is only busy.
      const patience = opener === openers.at(-1) ? OPENS_AT_LATEST_MS : OPENS_WITHIN_MS;
      const tooLate = setTimeout(() => resolve(undefined), patience);
      opener.session.send('Runtime.evaluate', { expression, userGesture: true }).catch(() => resolve(undefined));
      const window = await promise;
      clearTimeout(tooLate);
      this.#expected = undefined;
      if (window) return window;
    }
    throw new Error('There is no window to open another one from');
  }

  #adopt(session: Session, options: WindowOptions, inPlace = false): BrowserWindow {
    const window = new BrowserWindow(session, options, this, inPlace);
    this.#windows.push(window);
    if (this.#displays.length === 0) this.#readDisplays().catch(() => {});
    window.on('report', (report) => {
      if (report === 'focused') this.#windows.sort((a, b) => Number(b === window) - Number(a === window));
      if (report === 'screens-changed') this.#compareDisplays().catch(() => {});
    });
    const modalFor = options.modal && options.parent instanceof BrowserWindow ? options.parent : undefined;
    modalFor?.session.tell('Input.setIgnoreInputEvents', { ignore: true });
    window.once('closed', () => {
      this.#windows = this.#windows.filter((other) => other !== window);
      modalFor?.session.tell('Input.setIgnoreInputEvents', { ignore: false });
      if (this.#windows.length === 0) this.#lastWindowGone(session);
    });
    return window;
  }

  windowAt(id: string | undefined): AppWindow | undefined {
    return this.#windows.find((window) => window.id === id);
  }

  frontExcept(window: BrowserWindow) {
    return this.#windows.find((other) => other !== window);
  }

  async settle(window: BrowserWindow) {
    const { parent, modal = false, bare, background } = window.options;
    if (!parent && !bare && !background) return;
    const browser = await this.#running;
    if (!browser || !drawsOnScreen()) return;
    const { arrangeWindow } = await import('./arrange.ts');
    const above = parent instanceof BrowserWindow && !parent.closed ? parent : undefined;
    await arrangeWindow(browser.processId, window, { above, modal, bare, background });
  }

  /** Keeps the window that another program opens above one of the application's own. */
  async keepAbove(program: ChildProcess, window: BrowserWindow) {
    const browser = await this.#running;
    if (!browser || !drawsOnScreen()) return;
    const { arrangeProgram } = await import('./arrange.ts');
    await arrangeProgram(browser.processId, window, program);
  }

  /** Every screen connected now, in the system's order. */
  async displays(): Promise<Display[]> {
    const pages = this.#windows.flatMap(({ broken, session }) => (broken ? [] : [session]));
    if (this.#firstPage) pages.push(this.#firstPage);
    for (const page of pages) {
      try {
        return (await page.send('Emulation.getScreenInfos')).screenInfos.map(displayFrom);
      } catch (error) {
        // A window that closes just then does not answer; the next one does.
        if (!(error instanceof BrowserGone)) throw error;
      }
    }
    return this.#displays;
  }

  async #readDisplays() {
    this.#displays = await this.displays();
  }

  /** Every window reports the same change; the first report finds it, the others find nothing new. */
  async #compareDisplays() {
    const now = await this.displays();
    const before = this.#displays;
    this.#displays = now;
    const misses = (list: Display[], others: Display[]) => others.some(({ id }) => !list.some((one) => one.id === id));
    if (misses(before, now)) this.emit('displays-changed', 'added');
    else if (misses(now, before)) this.emit('displays-changed', 'removed');
    else if (!isDeepStrictEqual(before, now)) this.emit('displays-changed', 'changed');
  }

  /** Sends a header with every request to these addresses, whichever page or frame makes it. */
  async addHeader(urlPatterns: readonly string[], name: string, value: string) {
    const { browser } = (await this.start()).connection;
    browser.on('Fetch.requestPaused', ({ requestId, request }) => {
      const others = Object.entries(request.headers).filter(([other]) => other.toLowerCase() !== name.toLowerCase());
      const headers = [...others, [name, value]].map(([name = '', value = '']) => ({ name, value }));
      browser.tell('Fetch.continueRequest', { requestId, headers });
    });
    await browser.send('Fetch.enable', { patterns: urlPatterns.map((urlPattern) => ({ urlPattern })) });
  }

  /** Closes every window, as the host would. */
  async closeAll() {
    await Promise.all(this.#windows.map((window) => window.close()));
  }

  /** Closes every window and the browser with them. */
  async quit() {
    this.#ending = true;
    const browser = await this.#running?.catch(() => undefined);
    browser?.connection.browser.tell('Browser.close');
    await browser?.ended;
  }
}

export const desktop = new Desktop();
