import { errorMessage } from '../../lib/common/error-message.ts';
import { GAME_OVER_EVENT } from '../../lib/common/relay/phones.ts';
import { logoMeta } from '../../lib/relay/card-logo.ts';
import type { GameMeta } from '../../lib/vendor/relay-host/index.ts';
import { playerIdentityEnabled } from '../account/index.ts';
import { claimServerReady } from './claim-requests.ts';
import { cardLogoFile, forRelay } from './phone-logo.ts';

/** The pictures of the card theme in play, as fields of the game's settings on the relay. */
export type ThemePictures = () => Pick<GameMeta, 'logo' | 'background' | 'cardBackground'>;

let readThemePictures: ThemePictures = () => ({});

export const useThemePictures = (read: ThemePictures) => {
  readThemePictures = read;
};

const themePictures: ThemePictures = () => {
  try {
    return readThemePictures();
  } catch (error) {
    console.error("card themes: could not read the theme's pictures:", errorMessage(error));
    return {};
  }
};

/** The card logo as phones are shown it: its small copy, or the file itself where that is small enough. */
export const phoneLogo = () => {
  const logo = cardLogoFile();
  return forRelay(logo) ?? logoMeta(logo);
};

/** The settings of a phone game for the relay, which takes them whole: a picture that it has does not travel again. */
export const digitalRelayMeta = (): GameMeta => ({
  passesEnabled: playerIdentityEnabled() && claimServerReady(),
  endEvent: GAME_OVER_EVENT,
  logo: phoneLogo(),
  ...themePictures(),
});
