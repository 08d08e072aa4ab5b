import { errorMessage } from '../../lib/common/error-message.ts';
import { type PhoneSettings, PLAYER_PROTOCOL } from '../../lib/common/phone-game/protocol.ts';
import { playerIdentityEnabled } from '../account/index.ts';
import { untilNextWrite } from '../database/index.ts';
import { gameSettings } from '../game/index.ts';
import { readPatternRule } from '../play/index.ts';
import { hostedPassUrl } from '../players/index.ts';
import { forPhones } from '../themes/index.ts';
import { liveGame } from './live-game.ts';

/** The look of the cards; none while it is the built-in one, or when the themes cannot be read. */
const cardThemeForPhones = () => {
  try {
    return forPhones();
  } catch (error) {
    console.error('card themes: could not read the theme for phones:', errorMessage(error));
    return null;
  }
};

const storedSettings = untilNextWrite(() => {
  const settings = gameSettings();
  const { patternType, customPatternId, customMask } = readPatternRule();
  const passesEnabled = playerIdentityEnabled();
  const theme = cardThemeForPhones();
  return {
    forAll: {
      autoMarkEnabled: settings.digital_auto_mark === 1,
      delaySeconds: settings.digital_auto_mark_delay_seconds || 0,
      maxCardsPerPlayer: settings.digital_game_max_cards || 2,
      defaultCards: settings.digital_game_default_cards || 2,
      patternType,
      customMask,
      customId: customPatternId,
      reviewLink: settings.review_link || null,
      protocol: PLAYER_PROTOCOL,
      passesEnabled,
    },
    onRelay: {
      showNextRequired: settings.digital_show_next_required !== 0,
      passUrl: passesEnabled ? hostedPassUrl() : null,
      ...(theme && { theme }),
    },
  };
});

/** What phones are told of the game's rules: on every connection, and again when the host changes one of them. */
export const getCurrentSettings = (): PhoneSettings => {
  const { forAll, onRelay } = storedSettings();
  return liveGame()?.way.onRelay ? { ...forAll, ...onRelay } : forAll;
};
