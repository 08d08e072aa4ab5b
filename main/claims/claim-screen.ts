/** Shows the room the way to the claim page: full screen, or as a small code beside the songs. */
import { errorMessage } from '../../lib/common/error-message.ts';
import { displaySettings, playerIdentityEnabled } from '../account/index.ts';
import { gameSettings } from '../game/index.ts';
import { qrPicture } from '../phone-game/index.ts';
import { push } from '../shell/index.ts';
import { claimScreen, gameBroadcastWindow, openClaimScreen } from '../windows/index.ts';
import { claimAddress } from './address.ts';

const DONE = { success: true } as const;
const refusal = (error: string) => ({ success: false, error }) as const;
const PASSES_OFF = refusal('Player Passes are turned off');

/** None when the code cannot be drawn. */
const picture = (url: string): Promise<string | null> =>
  qrPicture(url, { margin: 1, width: 300 }).catch((error) => {
    console.error('Claim QR generation error:', errorMessage(error));
    return null;
  });

const tell = async () => {
  const address = claimAddress();
  if (!address) return;
  // Without a picture the room can still read the address.
  push(claimScreen(), 'claim-page-data', { url: address.url, qrDataUrl: await picture(address.url) });
};

export const showClaimScreen = async () => {
  if (!playerIdentityEnabled()) return PASSES_OFF;
  if (!claimAddress()) return refusal('The claim page is not open yet');
  const isNew = !claimScreen();
  const screen = await openClaimScreen();
  if (isNew) screen.on('loaded', tell);
  if (!screen.isLoading) await tell();
  return DONE;
};

export const toggleClaimQrOverlay = async (show: boolean) => {
  const screen = gameBroadcastWindow();
  if (!screen) return refusal('Open the Game Window first');
  if (!show) {
    push(screen, 'hide-join-qr');
    return DONE;
  }
  if (!playerIdentityEnabled()) return PASSES_OFF;
  const address = claimAddress();
  if (!address) return refusal('Open the claim page first');
  const qrDataUrl = await picture(address.url);
  if (!qrDataUrl) return refusal('Could not generate the QR code');
  push(screen, 'show-join-qr', {
    qrDataUrl,
    caption: 'Scan for your Pass, then claim',
    gameSettings: gameSettings(),
    displaySettings: displaySettings(),
  });
  return DONE;
};
