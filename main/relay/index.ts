import { errorMessage } from '../../lib/common/error-message.ts';
import { sameRelayPictures } from '../../lib/relay/picture-trouble.ts';
import { handle } from '../shell/index.ts';
import { type OpenClaimServer, openClaimServerWith } from './claim-requests.ts';
import { relayHostStatus, relayPictures } from './host-status.ts';
import { liveRelayGame } from './live-game.ts';
import { digitalRelayMeta, type ThemePictures, useThemePictures } from './meta.ts';
import { cardLogoFile, store, wanted } from './phone-logo.ts';
import { cardThemeChanged } from './relay-game.ts';

export { openClaimPageOnRelay } from './claim-page.ts';
export { claimServerReady } from './claim-requests.ts';
export type { RelayGameOwner } from './live-game.ts';
export { phoneLogo } from './meta.ts';
export { cardThemeChanged, type RelayGame, setClaimServer, startRelayGame } from './relay-game.ts';
export { openTunnel, removeTunnelConfigurations, type Tunnel, TunnelError } from './tunnel.ts';

/** Whether phones play a game through the relay now. */
export const relayGameIsLive = () => liveRelayGame() !== null;

/** The host's Try again: the pictures go to the relay once more, as far as it does not have them. */
const resendPictures = () => {
  if (!liveRelayGame()) return { success: false };
  try {
    relayPictures.tryAgain(() => cardThemeChanged({ picture: true }));
    return { success: true };
  } catch (error) {
    console.warn('card themes: the pictures could not be sent again:', errorMessage(error));
    return { success: false };
  }
};

const wantedLogo = () => {
  try {
    return wanted(cardLogoFile());
  } catch {
    return null;
  }
};

/** Keeps the small copy, which a game that is running shows from then on. */
const storeLogo = ({ key, bytes }: { key: string; bytes: Uint8Array | null }) => {
  const before = liveRelayGame() && digitalRelayMeta();
  const success = store(key, bytes);
  if (before && !sameRelayPictures(before, digitalRelayMeta())) cardThemeChanged({ picture: true });
  return { success };
};

export const registerRelay = ({
  themePictures,
  openClaimServer,
}: {
  /** Reads the pictures of the card theme in play. */
  themePictures: ThemePictures;
  openClaimServer: OpenClaimServer;
}) => {
  useThemePictures(themePictures);
  openClaimServerWith(openClaimServer);
  handle('get-relay-host-status', relayHostStatus);
  handle('digital-resend-pictures', resendPictures);
  handle('phone-logo-wanted', wantedLogo);
  handle('phone-logo-store', (_caller, copy) => storeLogo(copy));
};
