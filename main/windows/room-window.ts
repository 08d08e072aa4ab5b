import { type AppWindow, desktop } from '../shell/index.ts';
import { mainWindow } from './console.ts';
import { consolePage, venuePage } from './pages.ts';
import { placeForTheRoom } from './venue.ts';

const INSET = 50;

/** The join screen is a page of the console's, with its bridge. */
type RoomPage = Parameters<typeof venuePage>[0] | 'digital-broadcast';

/** Opens a window on the venue's screen, with the keyboard left to the console. */
export const openRoomWindow = async (page: RoomPage, background: string): Promise<AppWindow> => {
  const legacy = page !== 'digital-broadcast';
  const { bounds, state, onVenueDisplay } = await placeForTheRoom(INSET);
  const window = await desktop.open({
    url: legacy ? venuePage(page) : consolePage(page),
    bridge: legacy ? 'legacy' : 'console',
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
