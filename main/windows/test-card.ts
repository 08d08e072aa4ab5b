import type { ScreenTestAnswer } from '../../lib/common/shell/screens.ts';
import { takeTurns } from '../../lib/common/take-turns.ts';
import { type AppWindow, desktop, push } from '../shell/index.ts';
import { mainWindow } from './console.ts';
import { venuePage } from './pages.ts';
import { venueDisplay } from './venue.ts';

const INSET = 40;

/** The card now shown. An older one may still be closing, and must not take the newer one's place here. */
let screenTestWindow: AppWindow | null = null;
let screenTestTimer: NodeJS.Timeout | undefined;

/** A card that is just opening is closed as well, so each request waits for the one before. */
const inTurn = takeTurns();

const closeCard = async () => {
  clearTimeout(screenTestTimer);
  const card = screenTestWindow;
  screenTestWindow = null;
  await card?.close();
};

export const closeScreenTest = () => inTurn(closeCard);

const showCard = async (seconds: unknown): Promise<ScreenTestAnswer> => {
  await closeCard();
  const { display, verdict } = await venueDisplay();
  if (!display) return { success: false, verdict };

  const { bounds, label, width, height } = display;
  const shown = new URLSearchParams({ name: label, size: `${width}×${height}`, seconds: String(seconds) });
  const card = await desktop.open({
    url: `${venuePage('screen-test')}?${shown}`,
    bridge: 'none',
    bounds: { x: bounds.x + INSET, y: bounds.y + INSET, width: 900, height: 600 },
    state: 'fullscreen',
    hidden: true,
    bare: true,
    background: '#0B0A0F',
  });
  screenTestWindow = card;
  card.once('painted', async () => {
    // Given back to the window that had it, the focus could raise the Game Window above the card.
    await card.show();
    await mainWindow()?.focus();
  });
  card.once('closed', () => {
    if (screenTestWindow === card) screenTestWindow = null;
    push(mainWindow(), 'screens-changed');
  });
  screenTestTimer = setTimeout(() => card.close(), Math.max(3, Number(seconds) || 10) * 1000);
  return { success: true, label };
};

/** Puts a card on the venue's screen, so that the host can see whether it is the one the room looks at. */
export const showScreenTest = (seconds: unknown = 10): Promise<ScreenTestAnswer> => inTurn(() => showCard(seconds));
