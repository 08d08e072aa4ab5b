import { openedPlaylist, PlaylistEditor } from './components/library/index.ts';
import { mountPage } from './ui/mount-page.tsx';

mountPage(<PlaylistEditor opened={openedPlaylist()} />);
