import clsx from 'clsx';
import { type RefObject, useEffect, useState } from 'react';
import { isAudioFile } from '../../../lib/common/library/song.ts';
import { findSongFile } from '../play/playback/song-file.ts';

const useFileAddress = (songId: string) => {
  const [address, setAddress] = useState<string | null>(null);
  useEffect(() => {
    let shown = true;
    const find = async () => {
      const file = await findSongFile(songId);
      if (shown && file) setAddress(file.url);
    };
    setAddress(null);
    find();
    return () => {
      shown = false;
    };
  }, [songId]);
  return address;
};

/** Plays a song's file in a dialog, and falls silent as soon as the dialog starts to close. */
export const SongPreview = ({
  song,
  open,
  startAt = 0,
  player,
}: {
  song: { readonly id: string; readonly filename: string };
  open: boolean;
  /** Where the player stands at first, in seconds. */
  startAt?: number;
  player: RefObject<HTMLMediaElement | null>;
}) => {
  const address = useFileAddress(song.id);

  useEffect(() => {
    if (!open) player.current?.pause();
  }, [open, player]);

  const audio = isAudioFile(song.filename);
  // The player takes the place of the line, so that nothing moves under the pointer.
  const frame = clsx('w-full rounded-control', audio ? 'h-14' : 'aspect-video max-h-[30vh] bg-ground');
  if (!address) return <p className={clsx(frame, 'grid place-items-center text-muted')}>Loading preview…</p>;
  const controls = {
    src: address,
    controls: true,
    onLoadedMetadata: () => {
      if (player.current && startAt > 0) player.current.currentTime = startAt;
    },
  };
  return audio ? (
    <audio {...controls} ref={player as RefObject<HTMLAudioElement>} className={frame} />
  ) : (
    <video {...controls} ref={player as RefObject<HTMLVideoElement>} className={frame} />
  );
};
