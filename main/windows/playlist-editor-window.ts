import type { AppWindow } from '../shell/index.ts';
import { openAboveConsole } from './above-console.ts';
import { mainWindow } from './console.ts';

let open: AppWindow | null = null;

/** The playlist editor, while it is open. */
export const playlistEditorWindow = (): AppWindow | null => open;

/** Opens the playlist editor over the console, which waits until it has closed. */
export const createPlaylistEditorWindow = async (): Promise<AppWindow> => {
  const bounds = { width: 1400, height: 800 };
  const window = await openAboveConsole('playlist-editor', { bounds, state: 'maximized', modal: true });
  open = window;
  window.once('closed', () => {
    if (open === window) open = null;
    mainWindow()?.focus();
  });
  return window;
};
