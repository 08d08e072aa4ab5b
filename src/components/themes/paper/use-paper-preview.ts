/*
 * Asks the core to render the open paper theme and keeps the latest answer for display. Each
 * change of theme, card size or playlist restarts a short wait, and an answer overtaken by a newer
 * change is not shown. Fonts and pictures already held are named in the request, and those that
 * come back are added to the same store before the page is put together.
 */
import { useEffect, useRef, useState } from 'react';
import { errorMessage } from '../../../../lib/common/error-message.ts';
import type { GridType, PreviewAnswer, PreviewPlaylist } from '../../../../lib/common/themes/answers.ts';
import { scriptNonce } from '../../../ui/content-rules.ts';
import { type PreviewPage, PreviewParts } from './preview-parts.ts';
import { type PaperEditor, paperTheme, pickedPictures } from './use-paper-editor.ts';

const PAUSE_MS = 200;

type Preview =
  | (Pick<Extract<PreviewAnswer, { success: true }>, 'success' | 'warnings' | 'ownCards'> & { page: PreviewPage })
  | Extract<PreviewAnswer, { success: false }>;

/** The open theme as it would print now, made anew after each pause in the editing. */
export const usePaperPreview = ({ opened, playlists }: PaperEditor) => {
  const [gridType, setGridType] = useState<GridType>('5x5-free');
  const [playlistId, setPlaylistId] = useState('');
  const [preview, setPreview] = useState<Preview | null>(null);
  const parts = useRef(new PreviewParts());
  const choices: readonly PreviewPlaylist[] = playlists.filter((playlist) => playlist.gridType === gridType);
  // A playlist of another card size counts as none, yet its id is kept: going back to its size
  // selects it again.
  const shownPlaylist = choices.some(({ id }) => id === playlistId) ? playlistId : '';

  useEffect(() => {
    if (!opened) return;
    let wanted = true;
    const pause = setTimeout(async () => {
      const answer = await coreAPI.themes
        .renderPreview({
          theme: paperTheme(opened),
          gridType,
          pendingImages: pickedPictures(opened),
          playlistId: shownPlaylist || null,
          nonce: scriptNonce,
          held: parts.current.names(),
        })
        .catch((error): PreviewAnswer => ({ success: false, message: errorMessage(error) }));
      // Parts are kept even from an overtaken answer, but pageOf runs only for a wanted one,
      // because it forgets every part its page does not show.
      if (answer.success) parts.current.add(answer.parts);
      if (wanted) setPreview(answer.success ? { ...answer, page: parts.current.pageOf(answer.html) } : answer);
    }, PAUSE_MS);
    return () => {
      wanted = false;
      clearTimeout(pause);
    };
  }, [opened, gridType, shownPlaylist]);

  return { preview, gridType, setGridType, choices, playlistId: shownPlaylist, setPlaylistId };
};
