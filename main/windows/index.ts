/*
 * Ties the console's requests to the functions that open, move and close windows, and re-exports
 * the window functions that the rest of the program uses. Nothing is bound until registerWindows
 * runs. The functions given to `handle` return an answer, such as a success flag or a fresh screen
 * report.
 */
import { handle, listen } from '../shell/index.ts';
import { mainWindow } from './console.ts';
import { startGameWindow, stopGameWindow } from './game-window.ts';
import { sendToGameWindow } from './projector.ts';
import { launchPromo, promoFailed } from './promo-window.ts';
import {
  moveConsole,
  moveGameWindow,
  openDisplaySettings,
  screenCheckReport,
  setVenueDisplay,
} from './screen-check.ts';
import { closeScreenTest, showScreenTest } from './test-card.ts';

export { revealed } from './above-console.ts';
export {
  bingoCallsWindow,
  bingoCallsWindowLoaded,
  closeBingoCallsWindow,
  digitalCheckOverlay,
  noteCallsListed,
  openBingoCallsWindow,
  setDigitalCheckOverlay,
} from './calls-window.ts';
export { claimScreen, closeClaimScreen, openClaimScreen } from './claim-screen.ts';
export { createMainWindow, mainWindow, mainWindowStarted, tellOtherDatabaseOpen } from './console.ts';
export { gameBroadcastWindow } from './game-window.ts';
export { closeJoinScreen, joinScreen, openJoinScreen } from './join-screen.ts';
export { createPlaylistEditorWindow, playlistEditorWindow } from './playlist-editor-window.ts';
export { closeRequestsWindow, openRequestsWindow, requestsWindow, showRequestsWindow } from './requests-window.ts';
export { watchScreens } from './screen-check.ts';
export { tellStartFailure } from './start-failure.ts';

export const registerWindows = () => {
  listen('close-console', () => mainWindow()?.close());
  listen('launch-promo', (_caller, promo) => launchPromo(promo));
  listen('promo-failed', (_caller, promo) => promoFailed(promo));
  // With no Game Window open the message is dropped with a warning; it is not kept for a window
  // that opens later.
  listen('send-to-game-window', (_caller, message) => sendToGameWindow(message));
  handle('start-game-window', startGameWindow);
  handle('stop-game-window', stopGameWindow);
  handle('screen-check', screenCheckReport);
  // A missing id becomes null, which clears the stored choice.
  handle('screen-set-venue-display', (_caller, id) => setVenueDisplay(id ?? null));
  // Without seconds the card stays for 10. Smaller numbers are raised to 3, so 1 gives 3 seconds,
  // but 0 counts as not given and gives 10.
  handle('screen-test', (_caller, options) => showScreenTest(options?.seconds));
  // The close waits its turn behind a card that is still opening, so true comes back only after
  // that card has gone too.
  handle('screen-test-close', async () => {
    await closeScreenTest();
    return true as const;
  });
  handle('screen-move-game-window', moveGameWindow);
  handle('screen-move-console', moveConsole);
  handle('screen-open-display-settings', openDisplaySettings);
};
