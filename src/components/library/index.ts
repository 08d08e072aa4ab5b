export { openedPlaylist } from './editor/opened-playlist.ts';
export { PlaylistEditorWindow as PlaylistEditor } from './editor/playlist-editor-window.tsx';
export { MediaLibraryScreen as MediaLibrary } from './media-library-screen.tsx';
export { PlaylistsScreen as Playlists } from './playlists/playlists-screen.tsx';
