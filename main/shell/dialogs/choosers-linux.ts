/*
 * Asks for files by running zenity or, where that is not found, kdialog. Both functions turn one
 * chooser request into that program's arguments, pass them to runChooser and read paths from the
 * text it answers. A null answer is handed on as null. With neither program there is an error,
 * which withWindowCovered in choosers.ts catches and shows in a message box.
 */
import { findProgram } from '../browser/find.ts';
import type { PushTarget } from '../channels.ts';
import type { FileFilter, OpenChooser, SaveChooser } from '../types.ts';
import { runChooser } from './run-chooser.ts';

const NO_CHOOSER = 'Files are chosen with the program "zenity" or "kdialog". Install one of them, then try again.';

/** GTK tells capitals apart, and cameras write "MP4". */
const anyCase = (extension: string) =>
  extension === '*'
    ? '*'
    : `*.${extension.replace(/[a-z]/gi, (letter) => `[${letter.toLowerCase()}${letter.toUpperCase()}]`)}`;

/**
 * "Images" with jpg and png becomes "--file-filter=Images | *.[jJ][pP][gG] *.[pP][nN][gG]", one
 * argument for each filter.
 */
const zenityFilters = (filters: readonly FileFilter[] = []) =>
  filters.map(({ name, extensions }) => `--file-filter=${name} | ${extensions.map(anyCase).join(' ')}`);

/**
 * The same filter becomes "Images (*.jpg *.png)" here, and several filters share one argument, a
 * line each.
 */
const kdialogFilter = (filters: readonly FileFilter[] = []) =>
  filters
    .map(({ name, extensions }) => `${name} (${extensions.map((e) => (e === '*' ? e : `*.${e}`)).join(' ')})`)
    .join('\n');

/** No path holds two slashes in a row, so they tell where one ends and the next begins. */
const BETWEEN_PATHS = '//';

export const openFiles = async (window: PushTarget, chooser: OpenChooser): Promise<string[] | null> => {
  const { defaultPath, filters, folder, multiple } = chooser;
  const zenity = findProgram('zenity');
  if (zenity) {
    const answer = await runChooser(window, zenity, [
      '--file-selection',
      `--title=${chooser.title}`,
      // Without the slash it starts beside the folder, not in it.
      ...(defaultPath ? [`--filename=${defaultPath}/`] : []),
      ...(folder ? ['--directory'] : zenityFilters(filters)),
      ...(multiple ? ['--multiple', `--separator=${BETWEEN_PATHS}`] : []),
    ]);
    // Without "multiple" no separator was asked for, so a single path comes back as a list of one.
    return answer === null ? null : answer.split(BETWEEN_PATHS);
  }
  const kdialog = findProgram('kdialog');
  if (!kdialog) throw new Error(NO_CHOOSER);
  // The start folder goes by its position, before the filter, so it falls back to the home folder
  // or "/" rather than being left out.
  const answer = await runChooser(window, kdialog, [
    `--title=${chooser.title}`,
    folder ? '--getexistingdirectory' : '--getopenfilename',
    defaultPath || process.env.HOME || '/',
    ...(folder ? [] : [kdialogFilter(filters)]),
    ...(multiple ? ['--multiple', '--separate-output'] : []),
  ]);
  return answer === null ? null : answer.split('\n');
};

export const saveFile = async (window: PushTarget, chooser: SaveChooser): Promise<string | null> => {
  const { defaultPath = '', filters } = chooser;
  const zenity = findProgram('zenity');
  if (zenity) {
    // zenity is told to confirm replacing the name as typed; chooseSaveFile asks again only for a
    // name that it has completed with an ending.
    return runChooser(window, zenity, [
      '--file-selection',
      '--save',
      '--confirm-overwrite',
      `--title=${chooser.title}`,
      `--filename=${defaultPath}`,
      ...zenityFilters(filters),
    ]);
  }
  const kdialog = findProgram('kdialog');
  if (!kdialog) throw new Error(NO_CHOOSER);
  return runChooser(window, kdialog, [
    `--title=${chooser.title}`,
    '--getsavefilename',
    defaultPath,
    kdialogFilter(filters),
  ]);
};
