import type { ProjectedQr } from '../lib/common/game/projector-messages.ts';
import { changeDisplaySettings, changeGameSettings, copies } from './host-settings.ts';
import { layer } from './layer.ts';

/** A code for the room's phones, in the corner beside the winning pattern. */
const box = layer('join-qr-overlay');
const picture = box.querySelector('img') as HTMLImageElement;
const caption = box.querySelector('p') as HTMLElement;

const BESIDE: Record<string, string> = {
  'top left': 'top right',
  'top right': 'top left',
  'bottom left': 'bottom right',
  'bottom right': 'bottom left',
};

/** Follows the settings: the pattern's corner and the colour of the words on this screen. */
export const reflowJoinQr = () => {
  const { display_winning_pattern, display_winning_pattern_location = '' } = copies.gameSettings;
  box.dataset.corner = (display_winning_pattern && BESIDE[display_winning_pattern_location]) || 'bottom left';
  caption.style.color = `#${copies.displaySettings.broadcast_title_font_color || 'b8fc70'}`;
};

export const showJoinQrOverlay = ({ qrDataUrl, caption: words, gameSettings, displaySettings }: ProjectedQr) => {
  changeGameSettings(gameSettings);
  changeDisplaySettings(displaySettings);
  if (!qrDataUrl) return;
  picture.src = qrDataUrl;
  caption.textContent = words || 'Scan to join';
  reflowJoinQr();
  box.hidden = false;
};

export const hideJoinQrOverlay = () => {
  box.hidden = true;
};
