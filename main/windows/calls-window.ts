import { announce } from '../events.ts';
import { type PushTarget, push } from '../shell/index.ts';
import { gameBroadcastWindow } from './game-window.ts';
import { openBesideConsole } from './side-windows.ts';
import { soleWindow } from './sole-window.ts';

let digitalCheckOverlayActive = false;
/** The page that has asked for the waiting calls. */
let listedIn: PushTarget | null = null;

/** Whether the room sees the card of a phone call that is being checked. */
export const digitalCheckOverlay = () => digitalCheckOverlayActive;
export const setDigitalCheckOverlay = (shown: boolean) => {
  const ended = digitalCheckOverlayActive && !shown;
  digitalCheckOverlayActive = shown;
  if (ended) announce('call-check-ended');
};

/** Only this window could have taken the checked card and the winner's video off the room's screen. */
const clearCheckFromRoom = () => {
  if (!digitalCheckOverlayActive) return;
  setDigitalCheckOverlay(false);
  push(gameBroadcastWindow(), 'hide-overlay-video');
  push(gameBroadcastWindow(), 'hide-card-overlay');
};

const calls: ReturnType<typeof soleWindow> = soleWindow(async () => {
  const window = await openBesideConsole('bingo-calls');
  const pageGone = (news: 'loading' | 'closed') => {
    if (listedIn === window) listedIn = null;
    if (calls.current() === window) announce('calls-window-changed', news);
  };
  window.on('loading', () => pageGone('loading'));
  window.once('crashed', () => {
    pageGone('loading');
    // The next call builds a new one.
    window.close();
  });
  window.once('closed', () => {
    clearCheckFromRoom();
    pageGone('closed');
  });
  return window;
});

/** The Bingo Calls window, while it is open. */
export const bingoCallsWindow = calls.current;
export const openBingoCallsWindow = calls.openNew;
export const closeBingoCallsWindow = calls.close;

/** Whether the host sees the waiting calls: an open window may still load, or hang. */
export const bingoCallsWindowLoaded = (): boolean => listedIn !== null && listedIn === calls.current();

/** Notes that a page was given the waiting calls. Only that of the Bingo Calls window counts. */
export const noteCallsListed = (window: PushTarget) => {
  if (window !== calls.current()) return;
  listedIn = window;
  announce('calls-window-changed', 'ready');
};
