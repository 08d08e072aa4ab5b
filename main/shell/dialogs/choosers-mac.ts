/*
 * Opens the system's own choosers through a script that osascript runs. Opening and saving share
 * one path: choose flattens the request into plain values, the script picks the dialog by "save"
 * and then "folder", and the answer is split into paths.
 */
import { basename, dirname } from 'node:path';
import type { PushTarget } from '../channels.ts';
import type { OpenChooser, SaveChooser } from '../types.ts';
import { runChooser } from './run-chooser.ts';

/**
 * The value of the last expression is the script's output. The concat makes a list of one path or
 * of many, and the doubled backslash leaves an escape, not a real line break, inside the quoted
 * string.
 */
const SCRIPT = `
ObjC.import('stdlib');
const wanted = JSON.parse($.getenv('CHOOSER'));
const app = Application.currentApplication();
app.includeStandardAdditions = true;
app.activate();
const options = { withPrompt: wanted.title };
if (wanted.start) options.defaultLocation = Path(wanted.start);
if (wanted.name && wanted.save) options.defaultName = wanted.name;
if (wanted.types.length && !wanted.save && !wanted.folder) options.ofType = wanted.types;
if (wanted.multiple) options.multipleSelectionsAllowed = true;
const chosen = wanted.save ? app.chooseFileName(options) : wanted.folder ? app.chooseFolder(options) : app.chooseFile(options);
[].concat(chosen).map(String).join('\\n');
`;

const choose = async (window: PushTarget, chooser: OpenChooser & { save?: boolean }): Promise<string[] | null> => {
  const { title, defaultPath = '', filters = [], folder = false, multiple = false, save = false } = chooser;
  const types = filters.flatMap(({ extensions }) => extensions);
  // For saving, "/Users/Shared/Friday.pdf" is split into the start "/Users/Shared" and the name
  // "Friday.pdf". One "*" among the extensions empties the types, so the script sets no
  // restriction.
  const answer = await runChooser(window, 'osascript', ['-l', 'JavaScript', '-e', SCRIPT], {
    title,
    folder,
    multiple,
    save,
    start: save ? dirname(defaultPath) : defaultPath,
    name: basename(defaultPath),
    types: types.includes('*') ? [] : types,
  });
  return answer === null ? null : answer.split('\n');
};

export const openFiles = (window: PushTarget, chooser: OpenChooser) => choose(window, chooser);

export const saveFile = async (window: PushTarget, chooser: SaveChooser) =>
  (await choose(window, { ...chooser, save: true }))?.[0] ?? null;
