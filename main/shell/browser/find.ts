import { accessSync, constants, statSync } from 'node:fs';
import { delimiter, isAbsolute, join } from 'node:path';

/** In order of preference: what a machine brings along comes last, since it may be managed by somebody else. */
const NAMES = [
  'chromium',
  'chromium-browser',
  'google-chrome',
  'google-chrome-stable',
  'microsoft-edge',
  'microsoft-edge-stable',
];

const MAC_APPLICATIONS = ['Google Chrome', 'Chromium', 'Microsoft Edge'];

const WINDOWS_PROGRAMS = [
  ['Google', 'Chrome', 'Application', 'chrome.exe'],
  ['Microsoft', 'Edge', 'Application', 'msedge.exe'],
];

const isProgram = (path: string) => {
  try {
    accessSync(path, constants.X_OK);
    return statSync(path).isFile();
  } catch {
    return false;
  }
};

/** A program that the machine finds by its name. */
export const findProgram = (...names: string[]): string | undefined => {
  const folders = (process.env.PATH ?? '').split(delimiter).filter(isAbsolute);
  return names.flatMap((name) => folders.map((folder) => join(folder, name))).find(isProgram);
};

const usualPlaces = (): string[] => {
  if (process.platform === 'darwin') {
    return MAC_APPLICATIONS.map((name) => `/Applications/${name}.app/Contents/MacOS/${name}`);
  }
  if (process.platform !== 'win32') return [];
  const roots = [process.env.LOCALAPPDATA, process.env.PROGRAMFILES, process.env['PROGRAMFILES(X86)']];
  return WINDOWS_PROGRAMS.flatMap((program) => roots.flatMap((root) => (root ? join(root, ...program) : [])));
};

/** The Chromium-based browser that draws the application's windows. */
export const findBrowser = (): string | undefined =>
  process.env.TAVELO_BINGO_BROWSER || usualPlaces().find(isProgram) || findProgram(...NAMES);

export const NO_BROWSER =
  'Tavelo Bingo draws its windows with the browser of this computer and found none. ' +
  'Install Chromium, Google Chrome or Microsoft Edge, or name one in TAVELO_BINGO_BROWSER, then start again.';
