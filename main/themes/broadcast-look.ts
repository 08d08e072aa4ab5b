import type { BroadcastCardTheme } from '../../lib/common/themes/broadcast.ts';
import { byRole } from '../../lib/themes/phone-pictures.ts';
import { CLASSIC_ID } from '../../lib/vendor/card-theme/index.ts';
import { full, light } from './stored-themes.ts';
import { activeDigitalId } from './theme-marks.ts';
import { relayGameIsLive } from './themed.ts';

const dataUrl = (bytes: Uint8Array | null) => bytes && `data:image/webp;base64,${bytes.toBase64()}`;

/**
 * The look of the cards on players' phones, for the card on the projector; null while phones show none. A bingo alert asks
 * for the colours alone.
 */
export const broadcastLook = (options?: { pictures?: boolean } | null): BroadcastCardTheme | null => {
  try {
    const id = activeDigitalId();
    if (!relayGameIsLive() || id === CLASSIC_ID) return null;
    if (options?.pictures === false) {
      const side = light(id);
      return side && { digital: side.digital, pictures: {} };
    }
    const side = full(id);
    return side && { digital: side.digital, pictures: byRole(({ role }) => dataUrl(side.pictures[role])) };
  } catch (error) {
    console.error('card themes: the projector card keeps its plain look:', error);
    return null;
  }
};
