import { errorMessage } from '../../lib/common/error-message.ts';
import { RELAY_ENDED_MESSAGE } from '../../lib/common/relay/host-status.ts';
import { displaySettings } from '../account/index.ts';
import { gameSettings } from '../game/index.ts';
import { push } from '../shell/index.ts';
import { gameBroadcastWindow } from '../windows/index.ts';
import { joinUrl } from './join-screen.ts';
import { liveGame } from './live-game.ts';
import { qrPicture } from './qr-picture.ts';

const refusal = (error: string) => ({ success: false, error }) as const;
const DONE = { success: true } as const;

/** Shows the way into the phone game beside the songs on the room's screen, or takes it off. */
export const toggleJoinQrOverlay = async (show: boolean) => {
  const screen = gameBroadcastWindow();
  if (!screen) return refusal('Open the Game Window first');
  if (!show) {
    push(screen, 'hide-join-qr');
    return DONE;
  }
  const live = liveGame();
  if (!live) return refusal('Start the digital game first');
  if (live.game.relayEnded) return refusal(RELAY_ENDED_MESSAGE);
  let qrDataUrl: string;
  try {
    qrDataUrl = await qrPicture(joinUrl(live), { margin: 1, width: 300 });
  } catch (error) {
    console.error('QR overlay generation error:', errorMessage(error));
    return refusal('Could not generate the QR code');
  }
  push(screen, 'show-join-qr', {
    qrDataUrl,
    caption: live.joinPath === '/join' ? 'Scan to join or claim' : 'Scan to join',
    gameSettings: gameSettings(),
    displaySettings: displaySettings(),
  });
  return DONE;
};
