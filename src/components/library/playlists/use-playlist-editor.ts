import { useState } from 'react';
import type { PlaylistEditorData } from '../../../../lib/common/library/playlist.ts';
import { useOneAtATime } from '../../../ui/index.ts';

/** Longer than the slowest laptop takes, should no window come at all. */
const PATIENCE_MS = 8000;

/** The editor's window takes the keyboard as soon as it is there. */
const editorIsThere = () =>
  new Promise((done) => {
    addEventListener('blur', done, { once: true });
    setTimeout(done, PATIENCE_MS);
  });

/** Opens the playlist editor, and tells which playlist it is being opened for. */
export const usePlaylistEditor = () => {
  const [opening, setOpening] = useState<string | null>(null);
  const open = useOneAtATime(async (id: string, read: () => Promise<PlaylistEditorData | null>) => {
    setOpening(id);
    try {
      const data = await read();
      if (!data) return;
      const there = editorIsThere();
      coreAPI.playlists.openEditor(data);
      await there;
    } finally {
      setOpening(null);
    }
  });
  return { opening, open };
};
