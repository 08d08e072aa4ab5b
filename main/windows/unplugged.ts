import { mainWindow } from './console.ts';
import { gameWindow } from './game-window.ts';
import { moveWindowToDisplay } from './move.ts';
import { promoWindow } from './promo-window.ts';
import { closeScreenTest } from './test-card.ts';
import { displayOf, venueDisplay } from './venue.ts';

/**
 * Brings what the room saw on a screen that is gone to the laptop, as windows. Left to itself, a full-screen window stays where
 * nobody sees it, or covers the laptop.
 */
export const bringWindowsHome = async () => {
  await closeScreenTest();
  const { console: home } = await venueDisplay();
  for (const window of [gameWindow(), await promoWindow()]) {
    if (!window) continue;
    const display = await displayOf(window);
    const coversLaptop = display === home?.id && (await window.state()) === 'fullscreen';
    if (display === null || coversLaptop) await moveWindowToDisplay(window, home, { fullScreen: false });
  }
  await mainWindow()?.focus();
};
