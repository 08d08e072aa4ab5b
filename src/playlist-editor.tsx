/*
 * Mounts the playlist editor's window with what one `openedPlaylist` call returns at load.
 */
import { openedPlaylist } from './components/library/editor/opened-playlist.ts';
import { PlaylistEditorWindow } from './components/library/editor/playlist-editor-window.tsx';
import { mountPage } from './ui/mount-page.tsx';

mountPage(<PlaylistEditorWindow opened={openedPlaylist()} />);
