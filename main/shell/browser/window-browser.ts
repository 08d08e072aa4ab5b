import { join } from 'node:path';
import { pathToFileURL } from 'node:url';
import { userDataPath } from '../paths.ts';
import { givenFlags, type LaunchedBrowser, launchBrowser } from './launch.ts';

/** What the browser's own first window shows until the core has use for it. */
let firstPage = pathToFileURL(join(import.meta.dirname, '..', 'windows', 'blank.html')).href;

/** One 1080p screen stands in for the host's where there is none to draw on. */
const WITHOUT_DISPLAY = ['--headless=new', '--screen-info={0,0 1920x1080 label=Headless isInternal=1}'];

const headlessWanted = () => givenFlags().some((flag) => flag.startsWith('--headless'));
const hasDisplay = () => process.platform !== 'linux' || !!(process.env.DISPLAY || process.env.WAYLAND_DISPLAY);

/** Whether there are windows that a host can see. */
export const drawsOnScreen = (): boolean => !headlessWanted() && hasDisplay();

const flags = (): string[] => {
  const withoutDisplay = !headlessWanted() && !hasDisplay();
  if (withoutDisplay) console.log('No display: the windows are headless.');
  return [
    // Pages are files and show the host's files: pictures, videos and sounds.
    '--allow-file-access-from-files',
    // Without it a full-screen window begins with a notice on how to leave full screen, in front of the whole room.
    '--kiosk',
    ...(process.platform === 'linux' && process.env.DISPLAY ? ['--ozone-platform=x11'] : []),
    ...(withoutDisplay ? WITHOUT_DISPLAY : []),
    ...givenFlags(),
  ];
};

/** What this run was told to start its browsers with, besides. */
let more: readonly string[] = [];

const launch = () => launchBrowser(userDataPath('browser'), [...flags(), ...more], `--app=${firstPage}`);

let ahead: LaunchedBrowser | undefined;

/**
 * Sets the browser going, with the page that will be wanted first, before anything that speaks to it has loaded: both take
 * about as long.
 */
export const launchAhead = (page: string, moreFlags: readonly string[]) => {
  firstPage = page;
  more = moreFlags;
  try {
    ahead = launch();
  } catch {
    // Said when the first window is to open.
  }
};

export const isFirstPage = (page: string): boolean => page === firstPage;

/** The browser that draws the application's windows. */
export const launchWindowBrowser = (): LaunchedBrowser => {
  const browser = ahead ?? launch();
  ahead = undefined;
  return browser;
};
