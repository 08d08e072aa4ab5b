import type { AppWindow } from '../shell/index.ts';
import { bringForward, openRoomWindow } from './room-window.ts';
import { soleWindow } from './sole-window.ts';

const screen = soleWindow(() => openRoomWindow('digital-broadcast', '#000000'));

export const claimScreen = screen.current;
export const closeClaimScreen = screen.close;

/** Shows the room the claim page of a night played on paper: the screen that is there, brought forward, or a new one. */
export const openClaimScreen = async (): Promise<AppWindow> => {
  const there = screen.current();
  if (there) await bringForward(there);
  return there ?? screen.open();
};
