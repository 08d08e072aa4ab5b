/** Shows the room the way to the claim page: full screen, or as a small code beside the songs. */
import { errorMessage } from '../../lib/common/error-message.ts';
import { playerIdentityEnabled } from '../account/index.ts';
import { type QrOffer, qrPicture, toggleQrOverlay } from '../phone-game/index.ts';
import { type AppWindow, push } from '../shell/index.ts';
import { claimScreen, gameBroadcastWindow, openClaimScreen } from '../windows/index.ts';
import { claimAddress } from './address.ts';

const PASSES_OFF = 'Player Passes are turned off';

const tell = async () => {
  const url = claimAddress()?.url;
  if (!url) return;
  const qrDataUrl = await qrPicture(url, { margin: 1, width: 300 }).catch((error) => {
    // The room can still read the address.
    console.error('Claim QR generation error:', errorMessage(error));
    return null;
  });
  push(claimScreen(), 'claim-page-data', { url, qrDataUrl });
};

export const showClaimScreen = async () => {
  if (!playerIdentityEnabled()) return { success: false, error: PASSES_OFF } as const;
  if (!claimAddress()) return { success: false, error: 'The claim page is not open yet' } as const;
  const isNew = !claimScreen();
  const screen = await openClaimScreen();
  if (isNew) screen.on('loaded', tell);
  if (!screen.isLoading) await tell();
  return { success: true } as const;
};

const claimQr = (): QrOffer => {
  if (!playerIdentityEnabled()) return { error: PASSES_OFF };
  const url = claimAddress()?.url;
  return url ? { url, caption: 'Scan for your Pass, then claim' } : { error: 'Open the claim page first' };
};

/** The Game Window that shows the small code. */
let codeIn: AppWindow | null = null;

export const toggleClaimQr = async (show: boolean) => {
  const answer = await toggleQrOverlay(show, claimQr);
  if (answer.success) codeIn = show ? gameBroadcastWindow() : null;
  return answer;
};

/** For when it leads nowhere any more. The code of a phone game, which has the same place, stays. */
export const hideClaimQr = () => {
  push(codeIn, 'hide-join-qr');
  codeIn = null;
};
