import type { ProjectorMessages } from '../lib/common/game/projector-messages.ts';
import { layer } from './layer.ts';
import { turns } from './turns.ts';

/** The one thing in this window that is heard. It runs round and round until it is taken down. */
const video = layer<HTMLVideoElement>('overlay-video');
const takeTurn = turns();

export const playOverlayVideo = async ({ path, startTime = 0 }: ProjectorMessages['play-overlay-video']) => {
  const isLast = takeTurn();
  const address = await coreAPI.getFileURL(path);
  if (!isLast()) return;
  video.src = address;
  video.currentTime = startTime;
  video.hidden = false;
  await video.play().catch((error) => console.error('Overlay play error:', error));
};

export const hideOverlayVideo = () => {
  takeTurn();
  video.pause();
  video.hidden = true;
};
