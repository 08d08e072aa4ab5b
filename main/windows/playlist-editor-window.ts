import { type AppWindow, desktop } from '../shell/index.ts';
import { mainWindow } from './console.ts';
import { consolePage } from './pages.ts';

let open: AppWindow | null = null;

/** The playlist editor, while it is open. */
export const playlistEditorWindow = (): AppWindow | null => open;

/** Opens the playlist editor over the console, which waits until it has closed. */
export const createPlaylistEditorWindow = async (): Promise<AppWindow> => {
  const window = await desktop.open({
    url: consolePage('playlist-editor'),
    bridge: 'console',
    bounds: { width: 1400, height: 800 },
    state: 'maximized',
    parent: mainWindow(),
    modal: true,
  });
  open = window;
  window.once('closed', () => {
    if (open === window) open = null;
    mainWindow()?.focus();
  });
  return window;
};
