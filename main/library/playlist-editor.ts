import type { PlaylistEditorData } from '../../lib/common/library/playlist.ts';
import { takeTurns } from '../../lib/common/take-turns.ts';
import { push } from '../shell/index.ts';
import { createPlaylistEditorWindow, playlistEditorWindow } from '../windows/index.ts';

const replaceEditor = async (data: PlaylistEditorData) => {
  await playlistEditorWindow()?.close();
  const window = await createPlaylistEditorWindow();
  window.on('loaded', () => push(window, 'load-playlist-data', data));
};

const inTurn = takeTurns();

/** There is one editor at a time: an open one closes, with what it held unsaved. Two quick presses open one as well. */
export const openPlaylistEditor = (data: PlaylistEditorData): Promise<void> => inTurn(() => replaceEditor(data));
