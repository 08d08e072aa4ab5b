import { createRequire } from 'node:module';

export { BrowserGone } from './browser/connection.ts';
export { type Caller, handle, listen, type PushTarget, push } from './channels.ts';
export { chooseFiles, chooseSaveFile } from './dialogs/choosers.ts';
export { showMessageBox } from './dialogs/message-box.ts';
export { downloadsFolder } from './downloads-folder.ts';
export { fileUrl, openExternal } from './external.ts';
export { onSecondLaunch } from './lock.ts';
export { applicationFolder, userDataPath } from './paths.ts';
export { onWake } from './power.ts';
export { openPrintBrowser } from './print-browser.ts';
export { relaunch, startNewCopy } from './relaunch.ts';
export { decryptString, encryptString } from './secrets.ts';
export type {
  AppWindow,
  FileFilter,
  MessageBox,
  OpenChooser,
  Rectangle,
  SaveChooser,
  WindowOptions,
} from './types.ts';
export { desktop } from './windows/desktop.ts';
export { typingRests } from './windows/typing.ts';

export const applicationVersion: string = createRequire(import.meta.url)('../../package.json').version;
