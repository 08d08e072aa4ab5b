import { type AppWindow, desktop } from '../shell/index.ts';
import { mainWindow } from './console.ts';
import { consolePage, venuePage } from './pages.ts';
import { placeForTheRoom, venueDisplay } from './venue.ts';

const INSET = 50;

/** The join screen is a page of the console's, with its bridge. */
type RoomPage = Parameters<typeof venuePage>[0] | 'digital-broadcast';

/** On the laptop it comes to the top once; the console would bury it again by taking the focus back. */
const leaveKeyboard = async (onVenueDisplay: boolean) => {
  if (onVenueDisplay) await mainWindow()?.focus();
};

/** Puts a window for the room in front of the others there, with the keyboard left to the console. */
export const bringForward = async (window: AppWindow) => {
  await window.focus();
  await leaveKeyboard((await venueDisplay()).display !== null);
};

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
    await leaveKeyboard(onVenueDisplay);
  });
  return window;
};
