import { errorMessage } from '../../lib/common/error-message.ts';
import { displaySettings } from '../account/index.ts';
import { gameSettings } from '../game/index.ts';
import { push } from '../shell/index.ts';
import { gameBroadcastWindow } from '../windows/index.ts';
import { qrPicture } from './qr-picture.ts';

const refusal = (error: string) => ({ success: false, error }) as const;
const DONE = { success: true } as const;

/** Where a code leads and what stands below it, or why there is none. */
export type QrOffer = { url: string; caption: string; error?: undefined } | { error: string };

/** Puts a code beside the songs on the room's screen, or takes off the one that is there. */
export const toggleQrOverlay = async (show: boolean, offered: () => QrOffer) => {
  const screen = gameBroadcastWindow();
  if (!screen) return refusal('Open the Game Window first');
  if (!show) {
    push(screen, 'hide-join-qr');
    return DONE;
  }
  const offer = offered();
  if (offer.error !== undefined) return refusal(offer.error);
  const { url, caption } = offer;
  try {
    const qrDataUrl = await qrPicture(url, { margin: 1, width: 300 });
    push(screen, 'show-join-qr', {
      qrDataUrl,
      caption,
      gameSettings: gameSettings(),
      displaySettings: displaySettings(),
    });
    return DONE;
  } catch (error) {
    console.error('QR overlay generation error:', errorMessage(error));
    return refusal('Could not generate the QR code');
  }
};
