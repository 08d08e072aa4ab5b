import { useState } from 'react';
import type { PlaylistEditorData } from '../../../../lib/common/library/playlist.ts';
import { useOneAtATime } from '../../../ui/index.ts';

/** Longer than the slowest laptop takes to show the editor. */
const PATIENCE_MS = 8000;

/** The console has the keyboard again: the editor has closed. By the time that patience ends, its window lies over the console. */
const keyboardIsBack = () =>
  new Promise((done) => {
    addEventListener('focus', done, { once: true });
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
      coreAPI.playlists.openEditor(data);
      await keyboardIsBack();
    } finally {
      setOpening(null);
    }
  });
  return { opening, open };
};
