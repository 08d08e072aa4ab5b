import { bingoAlertLook } from './bingo-alert-look.ts';
import { copies } from './host-settings.ts';
import { layer } from './layer.ts';
import { turns } from './turns.ts';

/** Tells the room that a player has called bingo. */
const alert = layer('bingo-alert-overlay');
const takeTurn = turns();

/** Comes up whatever becomes of its colours, unless it was taken down meanwhile. */
export const showBingoAlert = async () => {
  const isLast = takeTurn();
  const [theme, display] = await Promise.all([
    coreAPI.getBroadcastCardTheme({ pictures: false }).catch(() => null),
    coreAPI.getDisplaySettings().catch(() => copies.displaySettings),
  ]);
  if (!isLast()) return;
  const { bg, head, fg, border } = bingoAlertLook(theme?.digital, display);
  for (const [name, value] of Object.entries({ bg, head, fg, border: border ?? 'transparent' })) {
    alert.style.setProperty(`--${name}`, value);
  }
  alert.hidden = false;
};

export const hideBingoAlert = () => {
  takeTurn();
  alert.hidden = true;
};
