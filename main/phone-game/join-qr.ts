/*
 * Decides what the join code overlay can offer: an error while no game runs or once its relay has
 * ended, otherwise the join address, captioned by whether player identity is enabled.
 */
import { RELAY_ENDED_MESSAGE } from '../../lib/common/relay/host-status.ts';
import { playerIdentityEnabled } from '../account/index.ts';
import { joinUrl } from './join-screen.ts';
import { liveGame } from './live-game.ts';
import type { QrOffer } from './qr-overlay.ts';

/** The way into the phone game, for the room to scan. */
export const joinQr = (): QrOffer => {
  const live = liveGame();
  if (!live) return { error: 'Start the digital game first' };
  if (live.game.relayEnded) return { error: RELAY_ENDED_MESSAGE };
  return { url: joinUrl(live), caption: playerIdentityEnabled() ? 'Scan to join or claim' : 'Scan to join' };
};
