/*
 * Answers the console's questions about screens, moves the game and the console between them, and
 * reacts when screens come or go. The venue's screen is worked out anew through `venueDisplay` for
 * each request, from the connected displays and the choice stored in the database. Only
 * `watchScreens` remembers anything between events: which venue screen it last saw, and whether
 * one was removed.
 */
import { setTimeout as delay } from 'node:timers/promises';
import type { ScreenCheckReport, WindowMoveAnswer } from '../../lib/common/shell/screens.ts';
import { takeTurns } from '../../lib/common/take-turns.ts';
import { run, settingsRow } from '../database/index.ts';
import { desktop, openExternal, push } from '../shell/index.ts';
import { mainWindow } from './console.ts';
import { gameBroadcastWindow } from './game-window.ts';
import { moveWindowToDisplay } from './move.ts';
import { bringWindowsHome, returnToRoom } from './unplugged.ts';
import { displayOf, storedVenueChoice, venueDisplay } from './venue.ts';

export const screenCheckReport = async (): Promise<ScreenCheckReport> => {
  const { displays, console, verdict, display, laptop = null } = await venueDisplay();
  const game = gameBroadcastWindow();
  // With no Game Window its display id is null and full screen is false. A window that goes while
  // its state is read also counts as not full screen.
  return {
    platform: process.platform,
    displays,
    console,
    verdict,
    display,
    laptop,
    chosen: storedVenueChoice(),
    gameWindowOpen: !!game,
    gameWindowDisplayId: await displayOf(game),
    gameWindowFullScreen: (await game?.state().catch(() => null)) === 'fullscreen',
  };
};

/** Null, or a screen that is not connected, brings the automatic choice back. */
export const setVenueDisplay = async (id: number | null): Promise<ScreenCheckReport> => {
  const chosen = (await desktop.displays()).find((display) => display.id === id);
  run(
    'UPDATE general_settings SET venue_display = ? WHERE id = ?',
    chosen ? JSON.stringify({ id: chosen.id, label: chosen.label }) : null,
    settingsRow<{ id: number }>('general_settings').id,
  );
  // Read after the update, so the report already reflects the new choice.
  return screenCheckReport();
};

/**
 * Without a venue screen the answer carries only the verdict. Without a Game Window the move
 * yields false, and the report still follows.
 */
export const moveGameWindow = async (): Promise<WindowMoveAnswer> => {
  const { display, verdict } = await venueDisplay();
  if (!display) return { success: false, verdict };
  const success = await moveWindowToDisplay(gameBroadcastWindow(), display);
  await mainWindow()?.focus();
  return { success, report: await screenCheckReport() };
};

/** From the TV back to the laptop, which leaves the TV to the game. */
export const moveConsole = async (): Promise<WindowMoveAnswer> => {
  const { laptop, display } = await venueDisplay();
  // When no separate laptop screen is named, the venue's screen will do, provided it is the
  // built-in one.
  const target = laptop ?? (display?.internal ? display : null);
  const console = mainWindow();
  if (!target || !console) return { success: false, report: await screenCheckReport() };
  await moveWindowToDisplay(console, target, { fullScreen: false });
  // Maximizing comes after the move, since the move sets the window to normal with bounds of its
  // own. The console may have been closed meanwhile.
  if (!console.closed) await console.setState('maximized');
  return { success: true, report: await screenCheckReport() };
};

const DISPLAY_SETTINGS: Partial<Record<NodeJS.Platform, string>> = {
  darwin: 'x-apple.systempreferences:com.apple.Displays-Settings.extension',
  win32: 'ms-settings:display',
};

export const openDisplaySettings = async (): Promise<boolean> => {
  // Platforms without an entry get false, and nothing is opened.
  const address = DISPLAY_SETTINGS[process.platform];
  return !!address && openExternal(address);
};

/** Plugging in one screen makes the system report several changes. */
const BURST_MS = 400;

/**
 * Tells the console when screens change. A screen that becomes the room's, by being plugged in or by no longer showing what the
 * laptop does, gets back what the room saw before it went, and is offered a game that runs elsewhere: once.
 */
export const watchScreens = () => {
  const inTurn = takeTurns();
  let latest: AbortController | undefined;
  // Taken at the start, so a screen that was already there is not taken for a new one at the first
  // change.
  let knownVenue = venueDisplay().then(({ display }) => display?.id);
  let unplugged = false;

  const settle = async () => {
    const { display, verdict } = await venueDisplay();
    // Losing the screen stores undefined here, so the same screen counts as new when it returns:
    // 2, then undefined, then 2 again.
    const isNew = display && display.id !== (await knownVenue);
    knownVenue = Promise.resolve(display?.id);
    if (unplugged || verdict === 'mirrored') {
      // Cleared before the wait, so a removal during it is kept for the next round.
      unplugged = false;
      await bringWindowsHome().catch(() => {});
    } else if (isNew && verdict !== 'console-on-tv') {
      await returnToRoom(display).catch(() => {});
    }
    push(mainWindow(), 'screens-changed');
    // Asked only after any windows have gone back, so a game that has already arrived is not
    // offered again.
    const { gameWindowOpen, gameWindowDisplayId } = await screenCheckReport();
    if (isNew && gameWindowOpen && gameWindowDisplayId !== display.id) {
      push(mainWindow(), 'venue-screen-available', { label: display.label });
    }
  };

  desktop.on('displays-changed', async (kind) => {
    // Kept outside the timer, because a later event of the burst cancels the wait of the one that
    // reported the removal.
    unplugged ||= kind === 'removed';
    latest?.abort();
    latest = new AbortController();
    // A cancelled wait gives false, so only the last event goes on: changes at 0, 100 and 300 ms
    // settle once, at about 700 ms.
    const last = await delay(BURST_MS, true, { signal: latest.signal }).catch(() => false);
    if (last && mainWindow()) await inTurn(settle);
  });
};
