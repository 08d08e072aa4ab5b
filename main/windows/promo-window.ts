import { once } from 'node:events';
import { existsSync } from 'node:fs';
import type { Promo } from '../../lib/common/promos/promos.ts';
import { type AppWindow, push, showMessageBox } from '../shell/index.ts';
import { mainWindow } from './console.ts';
import { moveWindowToDisplay } from './move.ts';
import { openRoomWindow } from './room-window.ts';
import { displayOf, venueDisplay } from './venue.ts';

let open: Promise<AppWindow> | null = null;

const tellUnplayable = async ({ name, filePath }: Promo) => {
  const console = mainWindow();
  if (!console) return;
  await showMessageBox(console, {
    type: 'error',
    title: 'Pre-Event Promo',
    message: `"${name}" can't be played.`,
    detail: `${existsSync(filePath) ? 'This file could not be read' : 'There is no such file'}: ${filePath}`,
    buttons: ['OK'],
  });
};

/** The promo's page could not play it: better nothing than a black screen in front of the room. */
export const promoFailed = async (promo: Promo) => {
  await closePromo();
  await tellUnplayable(promo);
};

/** The venue's screen may have been plugged in since the window was opened. */
const moveToVenue = async (window: AppWindow) => {
  const { display } = await venueDisplay();
  if (!display || (await displayOf(window)) === display.id) return;
  await moveWindowToDisplay(window, display);
  await mainWindow()?.focus();
};

const openWindow = (): Promise<AppWindow> => {
  const opening = openRoomWindow('broadcast', '#000000');
  const forget = () => {
    if (open === opening) open = null;
  };
  opening.then((window) => window.once('closed', forget), forget);
  return opening;
};

/** Plays a promo on the venue's screen, in the window that plays one already when there is one. */
export const launchPromo = async (promo: Promo) => {
  if (!existsSync(promo.filePath)) return tellUnplayable(promo);
  if (open) await moveToVenue(await open);
  open ??= openWindow();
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
