import type { PlaylistEditorData } from '../../../../lib/common/library/playlist.ts';

/**
 * What the editor was opened with. To be called while the page's script runs: the core sends it once, as soon as the page
 * has loaded, which may be before the first component is drawn.
 */
export const openedPlaylist = (): Promise<PlaylistEditorData> =>
  new Promise((resolve) => {
    coreAPI.playlists.onLoadEditorData(resolve);
  });
