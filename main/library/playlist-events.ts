import { push } from '../shell/index.ts';
import { mainWindow } from '../windows/index.ts';

/** Tells the console, while it is open, that its lists of playlists are old. */
export const playlistsChanged = () => push(mainWindow(), 'playlist-updated');
