/** What the shell's own script in a page tells the core. */
export type GuardReport = 'focused' | 'entered-full-screen' | 'left-full-screen' | 'screens-changed';

interface Pressed {
  key: string;
  ctrlKey: boolean;
  metaKey: boolean;
  altKey: boolean;
  shiftKey: boolean;
  button: number;
  preventDefault(): void;
}

interface PageScope {
  tellShell?(report: GuardReport): void;
  readonly top: unknown;
  addEventListener(type: string, listener: (event: Pressed) => void, options?: object): void;
  matchMedia(query: string): { matches: boolean; addEventListener(type: 'change', listener: () => void): void };
  getScreenDetails?(): Promise<Screens>;
}

interface Screens {
  screens: { addEventListener(type: 'change', listener: () => void): void }[];
  addEventListener(type: 'screenschange', listener: () => void): void;
}

/**
 * Runs in every window's page, in a world of its own that the page's scripts cannot reach. Keeps the browser's own
 * shortcuts, menu, zoom and page changes away from an application window, and reports what only a page can see.
 */
export function guardPage(): void {
  const page = globalThis as unknown as PageScope;
  const refuse = (event: Pressed) => event.preventDefault();

  page.addEventListener(
    'keydown',
    (event) => {
      const key = event.key.toLowerCase();
      // AltGr, which writes "@" or "€" on many keyboards, counts as Ctrl with Alt on Windows.
      const withCommand = event.metaKey || (event.ctrlKey && !event.altKey);
      const writing = event.shiftKey
        ? /^([vz]$|arrow|home|end)/
        : /^([acvxyzqm]$|arrow|home|end|enter|insert|backspace|del)/;
      const throughHistory = event.altKey && /^(arrow|home)/.test(key);
      const taskManager = event.shiftKey && key === 'escape';
      const alone = /^(browser.*|f([1357]|1[0-2]))$/.test(key);
      if ((withCommand && !writing.test(key)) || throughHistory || taskManager || alone) event.preventDefault();
    },
    { capture: true },
  );
  page.addEventListener('contextmenu', refuse);
  // The thumb's buttons go back and forward, which would leave a page with all that was typed into it.
  page.addEventListener('mouseup', (event) => event.button >= 3 && event.preventDefault(), { capture: true });
  page.addEventListener('wheel', (event) => event.ctrlKey && event.preventDefault(), { passive: false });
  // A file dropped beside the place that takes it would be opened in the application's stead.
  page.addEventListener('dragover', refuse);
  page.addEventListener('drop', refuse);

  if (page.top !== page || !page.tellShell) return;
  const tell = (report: GuardReport) => page.tellShell?.(report);
  page.addEventListener('focus', () => tell('focused'));
  const fullScreen = page.matchMedia('(display-mode: fullscreen)');
  fullScreen.addEventListener('change', () => tell(fullScreen.matches ? 'entered-full-screen' : 'left-full-screen'));

  page.getScreenDetails?.().then(
    (details) => {
      const changed = () => tell('screens-changed');
      const watch = () => {
        for (const screen of details.screens) screen.addEventListener('change', changed);
      };
      watch();
      details.addEventListener('screenschange', () => {
        watch();
        changed();
      });
    },
    () => {},
  );
}
