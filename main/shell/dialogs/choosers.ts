import { existsSync } from 'node:fs';
import { basename } from 'node:path';
import { errorMessage } from '../../../lib/common/error-message.ts';
import { takeTurns } from '../../../lib/common/take-turns.ts';
import type { PushTarget } from '../channels.ts';
import type { OpenChooser, SaveChooser } from '../types.ts';
import { BrowserWindow } from '../windows/window.ts';
import { coverPage, uncoverPage } from './cover.ts';
import { keepFolder, startOf } from './last-folders.ts';
import { showMessageBox } from './message-box.ts';

const systemChoosers = () => {
  if (process.platform === 'win32') return import('./choosers-windows.ts');
  if (process.platform === 'darwin') return import('./choosers-mac.ts');
  return import('./choosers-linux.ts');
};

const inTurn = takeTurns();

/** One chooser at a time, with its window covered: the system does not tie its own window to the page's. */
const withWindowCovered = <Answer>(window: PushTarget, choose: () => Promise<Answer | null>): Promise<Answer | null> =>
  inTurn(async () => {
    if (!(window instanceof BrowserWindow)) return choose();
    await window.pageReady();
    await window.callInPage(coverPage);
    try {
      return await choose();
    } finally {
      if (!window.closed) {
        await window.callInPage(uncoverPage).catch(() => {});
        await window.focus().catch(() => {});
      }
    }
  }).catch(async (error) => {
    await showMessageBox(window, {
      type: 'error',
      title: 'Tavelo Bingo',
      message: 'The file chooser could not be opened.',
      detail: errorMessage(error),
      buttons: ['OK'],
    });
    return null;
  });

/** The chosen files or folder; null when the host thought better of it. */
export const chooseFiles = async (window: PushTarget, chooser: OpenChooser): Promise<string[] | null> => {
  const paths = await withWindowCovered(window, async () =>
    (await systemChoosers()).openFiles(window, { ...chooser, defaultPath: await startOf(chooser) }),
  );
  if (paths?.[0]) await keepFolder(chooser, paths[0]);
  return paths;
};

/**
 * Where to write. A name that does not end like the first kind of file gets its ending, or the chooser that is to open it
 * again would not show it: "Friday 23.12" is a name without an ending.
 */
export const chooseSaveFile = async (window: PushTarget, chooser: SaveChooser): Promise<string | null> => {
  const path = await withWindowCovered(window, async () =>
    (await systemChoosers()).saveFile(window, { ...chooser, defaultPath: await startOf(chooser) }),
  );
  if (path) await keepFolder(chooser, path);
  const extension = chooser.filters?.[0]?.extensions[0];
  if (!path || !extension || extension === '*' || path.endsWith(`.${extension}`)) return path;
  const complete = `${path}.${extension}`;
  if (!existsSync(complete)) return complete;
  const answer = await showMessageBox(window, {
    type: 'warning',
    title: chooser.title,
    message: `"${basename(complete)}" exists already. Replace it?`,
    buttons: ['Replace', 'Cancel'],
    defaultId: 1,
    cancelId: 1,
  });
  return answer === 0 ? complete : null;
};
