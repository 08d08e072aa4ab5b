import type { ProjectorMessage } from '../../lib/common/game/projector-messages.ts';
import { setDigitalCheckOverlay } from './calls-window.ts';
import { closeClaimScreen } from './claim-screen.ts';
import { gameBroadcastWindow } from './game-window.ts';
import { closeJoinScreen } from './join-screen.ts';
import { closePromo } from './promo-window.ts';

/** These carry nothing, whatever the page sent along. */
const BARE_MESSAGES: readonly ProjectorMessage['channel'][] = [
  'hide-video',
  'show-video',
  'hide-logo',
  'hide-artist-title-overlay',
  'hide-music-image',
  'clear-game-video',
  'refresh-played',
];

/** Passes on what the console tells the Game Window, which takes what it knows and ignores the rest. */
export const sendToGameWindow = ({ channel, data }: ProjectorMessage) => {
  // The host has ended the check, so the calls window has nothing left to take off the screen.
  if (channel === 'hide-card-overlay') setDigitalCheckOverlay(false);
  // A promo that was launched later stands above the game, with its sound.
  if (channel === 'play-game-video' || (channel === 'play-pause' && data === 'play')) closePromo();
  const window = gameBroadcastWindow();
  if (!window) {
    console.warn(`No Game Window is open for "${channel}"`);
    return;
  }
  // Nothing that was opened for players to scan covers the next song.
  if (channel === 'play-game-video') {
    closeJoinScreen();
    closeClaimScreen();
  }
  window.deliver(channel, BARE_MESSAGES.includes(channel) ? [] : [data]);
};
