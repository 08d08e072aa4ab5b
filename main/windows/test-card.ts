import type { ScreenTestAnswer } from '../../lib/common/shell/screens.ts';
import { type AppWindow, desktop, push } from '../shell/index.ts';
import { mainWindow } from './console.ts';
import { venuePage } from './pages.ts';
import { venueDisplay } from './venue.ts';

const INSET = 40;

/** The card now shown. An older one may still be closing, and must not take the newer one's place here. */
let current: AppWindow | null = null;
let timer: NodeJS.Timeout | undefined;

export const closeScreenTest = async () => {
  clearTimeout(timer);
  const card = current;
  current = null;
  await card?.close();
};

/** Puts a card on the venue's screen, so that the host can see whether it is the one the room looks at. */
export const showScreenTest = async (seconds: unknown = 10): Promise<ScreenTestAnswer> => {
  await closeScreenTest();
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
  current = card;
  card.once('painted', async () => {
    await card.show({ focus: false });
    await mainWindow()?.focus();
  });
  card.once('closed', () => {
    if (current === card) current = null;
    push(mainWindow(), 'screens-changed');
  });
  clearTimeout(timer);
  timer = setTimeout(() => card.close(), Math.max(3, Number(seconds) || 10) * 1000);
  return { success: true, label };
};
