import { type AppWindow, desktop } from '../shell/index.ts';
import { mainWindow } from './console.ts';
import { venuePage } from './pages.ts';
import { placeForTheRoom } from './venue.ts';

const INSET = 50;

/** Opens a window on the venue's screen, with the keyboard left to the console. */
export const openRoomWindow = async (page: Parameters<typeof venuePage>[0], background: string): Promise<AppWindow> => {
  const { bounds, state, onVenueDisplay } = await placeForTheRoom(INSET);
  const window = await desktop.open({
    url: venuePage(page),
    bridge: 'legacy',
    bounds,
    state,
    hidden: true,
    background,
  });
  window.once('painted', async () => {
    await window.show();
    // On the laptop it comes to the top once; the console would bury it again by taking the focus back.
    if (onVenueDisplay) await mainWindow()?.focus();
  });
  return window;
};
