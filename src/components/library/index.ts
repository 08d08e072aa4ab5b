export { MediaLibraryScreen as MediaLibrary } from './media-library-screen.tsx';
export { PlaylistsScreen as Playlists } from './playlists/playlists-screen.tsx';
