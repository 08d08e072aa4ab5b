import { EventEmitter, once } from 'node:events';
import type Protocol from 'devtools-protocol';
import { Bridge } from '../bridge/bridge.ts';
import type { Session } from '../browser/connection.ts';
import type { AppWindow, Rectangle, WindowEvents, WindowOptions } from '../types.ts';
import { type GuardReport, guardPage } from './guard.ts';
import { pageErrorLog } from './page-errors.ts';

/** The world of the shell's own scripts in a page: same document, other scripts. */
const SHELL_WORLD = 'shell';

/** By then, a page that was told to close has closed, or hangs and never will. */
const CLOSES_WITHIN_MS = 2000;

type State = 'normal' | 'minimized' | 'maximized' | 'fullscreen';

const rectangle = ({ left = 0, top = 0, width = 0, height = 0 }: Protocol.Browser.Bounds): Rectangle => ({
  x: left,
  y: top,
  width,
  height,
});

/** What a window needs of the desktop around it. */
export interface Surroundings {
  /** The window that the host worked in last, other than this one. */
  frontExcept(window: BrowserWindow): BrowserWindow | undefined;
  /** Asks the system to treat the window as its options say: above its parent, out of the taskbar. */
  settle(window: BrowserWindow): Promise<void>;
}

/** One window of the browser, without the browser around its page. */
export class BrowserWindow extends EventEmitter<WindowEvents & { report: [GuardReport] }> implements AppWindow {
  readonly session: Session;
  readonly options: WindowOptions;
  closed = false;
  visible = false;
  isLoading = true;
  /** Its page has no process any more, and answers nothing until it is loaded again. */
  broken = false;
  #surroundings: Surroundings;
  #bridge: Bridge | undefined;
  #windowId: Promise<number> | undefined;
  #shellWorld: number | undefined;
  #painted = false;
  #closing: Promise<void> | undefined;
  /** False while the browser still shows the empty page that the window was opened with. */
  #ownPage: boolean;
  /** The page was loaded before the core could speak to it, and was not looked at yet. */
  #loadedAhead: boolean;
  /** Answered once the browser has all scripts for the next document; a page loaded before that runs without them. */
  #prepared: Promise<unknown>;

  /**
   * Nothing here may wait for an answer: a new page is still held. A page that is `inPlace` has been loaded ahead of the core
   * and waits for its way to it.
   */
  constructor(session: Session, options: WindowOptions, surroundings: Surroundings, inPlace = false) {
    super();
    this.#surroundings = surroundings;
    this.session = session;
    this.options = options;
    this.#ownPage = inPlace;
    this.#loadedAhead = inPlace;
    if (options.bridge !== 'none') this.#bridge = new Bridge(session, this, options.bridge, inPlace);
    this.#follow();
    session.tell('Runtime.enable');
    session.tell('Page.enable');
    session.tell('Page.setLifecycleEventsEnabled', { enabled: true });
    session.tell('Inspector.enable');
    session.tell('Runtime.addBinding', { name: 'tellShell', executionContextName: SHELL_WORLD });
    this.#prepared = session
      .send('Page.addScriptToEvaluateOnNewDocument', {
        source: `(${guardPage})()`,
        worldName: SHELL_WORLD,
        runImmediately: inPlace,
      })
      .catch(() => {});
    if (options.background) {
      const channels = options.background.match(/[\da-f]{2}/gi)?.map((channel) => Number.parseInt(channel, 16)) ?? [];
      const [r = 0, g = 0, b = 0] = channels;
      session.tell('Emulation.setDefaultBackgroundColorOverride', { color: { r, g, b } });
    }
  }

  get id(): string {
    return this.session.target?.targetId ?? '';
  }

  #follow() {
    const { session } = this;
    const isMain = (frameId: string) => frameId === this.id;
    session.on('Page.frameStartedLoading', ({ frameId }) => {
      if (!isMain(frameId)) return;
      this.isLoading = true;
      this.broken = false;
      this.#painted = false;
      this.emit('loading');
    });
    session.on('Page.frameStoppedLoading', ({ frameId }) => {
      if (isMain(frameId) && this.#ownPage) this.isLoading = false;
    });
    session.on('Page.lifecycleEvent', ({ frameId, name }) => {
      if (!isMain(frameId) || !this.#ownPage) return;
      if (name === 'load') this.#finishLoading().catch(() => {});
      if (name === 'firstPaint' && !this.#painted) {
        this.#painted = true;
        this.emit('painted');
      }
    });
    session.on('Page.frameNavigated', ({ frame }) => {
      if (!frame.parentId) this.#ownPage = frame.url.startsWith('file:');
    });
    session.on('Runtime.executionContextCreated', ({ context }) => {
      if (context.name === SHELL_WORLD && context.auxData?.frameId === this.id) this.#shellWorld = context.id;
    });
    session.on('Runtime.bindingCalled', ({ name, payload, executionContextId }) => {
      if (name === 'tellShell' && executionContextId === this.#shellWorld) this.#hear(payload as GuardReport);
    });
    const logError = pageErrorLog();
    session.on('Runtime.exceptionThrown', ({ exceptionDetails }) => logError(exceptionDetails));
    // A page that would lose something stays when the host closes it, and asks in its own words. The application asks nobody.
    session.on('Page.javascriptDialogOpening', ({ type }) => {
      if (type === 'beforeunload') session.tell('Page.handleJavaScriptDialog', { accept: !!this.#closing });
    });
    session.on('Inspector.targetCrashed', () => {
      const wasLoading = this.isLoading;
      this.isLoading = false;
      this.broken = true;
      this.emit('crashed');
      if (this.#closing) return;
      // Loaded again and again, a page that never gets there would break down for ever.
      if (wasLoading) this.#fail('it broke down');
      // Else the browser's own notice stays, on a projector in front of the whole room.
      else session.tell('Page.reload');
    });
    session.on('detached', () => {
      this.closed = true;
      this.visible = false;
      this.emit('closed');
    });
  }

  async #finishLoading() {
    if (this.#loadedAhead) {
      this.#loadedAhead = false;
      // It may have come up in the very moment in which its way to the core was laid, and have missed it.
      const { result } = await this.session.send('Runtime.evaluate', { expression: `'coreAPI' in globalThis` });
      if (!result.value) return this.load();
    }
    this.isLoading = false;
    this.emit('loaded');
  }

  #hear(report: GuardReport) {
    if (report === 'entered-full-screen' || report === 'left-full-screen') this.emit(report);
    this.emit('report', report);
  }

  deliver(channel: string, values: readonly unknown[]) {
    this.#bridge?.push(channel, values);
  }

  /** Shows the window's page. A page that cannot be had is told by `load-failed`, not by an error. */
  async load() {
    try {
      await this.#prepared;
      const { errorText } = await this.session.send('Page.navigate', { url: this.options.url });
      if (errorText) this.#fail(errorText);
    } catch (error) {
      if (!this.closed) this.#fail(String(error));
    }
  }

  #fail(reason: string) {
    this.isLoading = false;
    console.error(`Page ${this.options.url} did not load:`, reason);
    this.emit('load-failed', reason);
  }

  /** Waits for the first page to be there; rejected when the window closes before. */
  async pageReady() {
    if (this.isLoading) await Promise.race([once(this, 'loaded'), once(this, 'closed')]);
    if (this.closed) throw new Error('The window has closed');
  }

  /** Calls a function in the shell's world of the page, on the page's own document. Rejected when the page goes. */
  async callInPage<Values extends unknown[], Answer>(
    work: (...values: Values) => Answer | Promise<Answer>,
    ...values: Values
  ): Promise<Answer> {
    if (this.#shellWorld === undefined) throw new Error('The window has no page yet');
    const { result, exceptionDetails } = await this.session.send('Runtime.callFunctionOn', {
      functionDeclaration: String(work),
      executionContextId: this.#shellWorld,
      arguments: values.map((value) => ({ value })),
      awaitPromise: true,
      returnByValue: true,
      userGesture: true,
    });
    if (exceptionDetails) throw new Error(exceptionDetails.exception?.description ?? exceptionDetails.text);
    return result.value;
  }

  #browserWindow(): Promise<number> {
    const { browser } = this.session.connection;
    this.#windowId ??= browser
      .send('Browser.getWindowForTarget', { targetId: this.id })
      .then(({ windowId }) => windowId);
    return this.#windowId;
  }

  async #place(): Promise<Protocol.Browser.Bounds> {
    const windowId = await this.#browserWindow();
    return (await this.session.connection.browser.send('Browser.getWindowBounds', { windowId })).bounds;
  }

  async #setPlace(bounds: Protocol.Browser.Bounds) {
    const windowId = await this.#browserWindow();
    await this.session.connection.browser.send('Browser.setWindowBounds', { windowId, bounds });
  }

  async bounds() {
    return rectangle(await this.#place());
  }

  async state(): Promise<State> {
    return (await this.#place()).windowState ?? 'normal';
  }

  async setBounds({ x, y, width, height }: Partial<Rectangle>) {
    await this.#setPlace({
      ...(x !== undefined && { left: Math.round(x) }),
      ...(y !== undefined && { top: Math.round(y) }),
      ...(width !== undefined && { width: Math.round(width) }),
      ...(height !== undefined && { height: Math.round(height) }),
    });
  }

  /** The browser goes from one special state to another only by way of the normal one. */
  async setState(state: 'normal' | 'maximized' | 'fullscreen') {
    const now = await this.state();
    if (now === state) return;
    if (now !== 'normal') await this.#setPlace({ windowState: 'normal' });
    if (state !== 'normal') await this.#setPlace({ windowState: state });
  }

  async focus() {
    try {
      if ((await this.state()) === 'minimized') await this.#setPlace({ windowState: 'normal' });
      await this.session.send('Page.bringToFront');
    } catch {
      // It went away just now, and the focus goes where the system sends it.
    }
  }

  async show({ focus = true } = {}) {
    if (this.closed || this.visible) return;
    this.visible = true;
    const front = this.#surroundings.frontExcept(this);
    const { hidden, bounds, state } = this.options;
    try {
      // The system's window is told apart by its page's title. One that was hidden gets its colour before it grows.
      if (this.#painted) await this.#surroundings.settle(this);
      else this.once('painted', () => this.#surroundings.settle(this));
      if (hidden && bounds) await this.setBounds(bounds);
      if (state) await this.setState(state);
      await this.session.send('Page.bringToFront');
    } catch (error) {
      if (!this.closed) console.warn('A window did not get its place:', error);
    }
    if (!focus) await front?.focus();
  }

  close(): Promise<void> {
    this.#closing ??= this.#close();
    return this.#closing;
  }

  async #close() {
    if (this.closed) return;
    const ask = () => this.session.connection.browser.tell('Target.closeTarget', { targetId: this.id });
    // The browser forgets the request when a page that was loading takes its place just then.
    const again = setInterval(ask, 200);
    const hangs = setTimeout(() => this.session.tell('Page.crash'), CLOSES_WITHIN_MS);
    ask();
    await once(this, 'closed');
    clearInterval(again);
    clearTimeout(hangs);
  }
}
