export { MediaLibraryScreen as MediaLibrary } from './media-library-screen.tsx';
