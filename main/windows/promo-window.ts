import { once } from 'node:events';
import type { Promo } from '../../lib/common/account/promos.ts';
import { type AppWindow, desktop, push } from '../shell/index.ts';
import { venuePage } from './pages.ts';
import { placeForTheRoom } from './venue.ts';

let open: Promise<AppWindow> | null = null;

const createBroadcastWindow = async () => {
  const { bounds, state } = await placeForTheRoom(50);
  return desktop.open({ url: venuePage('broadcast'), bridge: 'legacy', bounds, state, background: '#000000' });
};

/** Plays a promo on the venue's screen, in the window that plays one already when there is one. */
export const launchPromo = async (promo: Promo) => {
  if (!open) {
    const opening = createBroadcastWindow();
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

export const closePromo = async () => {
  const opening = open;
  open = null;
  await (await opening)?.close();
};
