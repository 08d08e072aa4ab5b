import { sharedRun } from '../../lib/common/shared-run.ts';
import { type AppWindow, push, type Rectangle } from '../shell/index.ts';
import { openAboveConsole } from './above-console.ts';
import { gameBroadcastWindow } from './game-window.ts';
import { consoleArea } from './venue.ts';

const MARGIN = 20;

let open: AppWindow | null = null;
let digitalCheckOverlayActive = false;

/** The Bingo Calls window, while it is open. */
export const bingoCallsWindow = (): AppWindow | null => open;

/** Whether the room sees the card of a phone call that is being checked. */
export const setDigitalCheckOverlay = (shown: boolean) => {
  digitalCheckOverlayActive = shown;
};

const clamp = (value: number, least: number, most: number) => Math.round(Math.max(least, Math.min(value, most)));

/** At the top right of an area, clear of the transport in the middle; on a small one the margin gives way. */
export const cornerOf = (area: Rectangle, wantedWidth: number, wantedHeight: number): Rectangle => {
  const width = Math.min(wantedWidth, area.width);
  const height = Math.min(wantedHeight, area.height);
  const right = area.x + area.width - width;
  return {
    width,
    height,
    x: clamp(right - MARGIN, area.x, right),
    y: clamp(area.y + MARGIN, area.y, area.y + area.height - height),
  };
};

const bingoCallsBounds = async (width: number, height: number): Promise<Partial<Rectangle>> => {
  const area = await consoleArea();
  return area ? cornerOf(area, width, height) : { width, height };
};

/** Only this window could have taken the checked card and the winner's video off the room's screen. */
const clearCheckFromRoom = () => {
  if (!digitalCheckOverlayActive) return;
  digitalCheckOverlayActive = false;
  push(gameBroadcastWindow(), 'hide-overlay-video');
  push(gameBroadcastWindow(), 'hide-card-overlay');
};

/** Opens a new Bingo Calls window. */
export const openBingoCallsWindow = sharedRun(async () => {
  const window = await openAboveConsole('bingo-calls', await bingoCallsBounds(600, 400));
  open = window;
  // The next call builds a new one.
  window.once('crashed', () => window.close());
  window.once('closed', () => {
    if (open === window) open = null;
    clearCheckFromRoom();
  });
});
