import { once } from 'node:events';
import type { Promo } from '../../lib/common/promos/promos.ts';
import { type AppWindow, push } from '../shell/index.ts';
import { openRoomWindow } from './room-window.ts';

let open: Promise<AppWindow> | null = null;

/** Plays a promo on the venue's screen, in the window that plays one already when there is one. */
export const launchPromo = async (promo: Promo) => {
  if (!open) {
    const opening = openRoomWindow('broadcast', '#000000');
    open = opening;
    const forget = () => {
      if (open === opening) open = null;
    };
    opening.then((window) => window.once('closed', forget), forget);
  }
  const window = await open;
  if (window.isLoading) await once(window, 'loaded');
  push(window, 'play-video', promo);
};

/** The promo's window, while there is one. */
export const broadcastWindow = async (): Promise<AppWindow | null> => open;

export const closePromo = async () => {
  const opening = open;
  open = null;
  await (await opening)?.close();
};
