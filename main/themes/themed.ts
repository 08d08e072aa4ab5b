/** How a change of the themes is answered, and told to the phones of a running game. */

import { errorMessage } from '../../lib/common/error-message.ts';
import type { Refused, Themed } from '../../lib/common/themes/answers.ts';
import { CLASSIC_ID } from '../../lib/vendor/card-theme/index.ts';
import { activeDigitalId } from './theme-marks.ts';

/** What the relay's room does for a game that phones play through it. */
export interface RelayThemes {
  /** Phones of a running game are shown the theme as it is now; with `picture`, its pictures go to the relay first. */
  cardThemeChanged(change: { picture: boolean }): void;
  isLive(): boolean;
}

let relay: RelayThemes = { cardThemeChanged: () => {}, isLive: () => false };

export const reachPhonesBy = (themes: RelayThemes) => {
  relay = themes;
};

export const relayGameIsLive = () => relay.isLive();

/** The theme that phones are sent; the built-in one when that can't be read. */
export const themeInPlay = (): string => {
  try {
    return activeDigitalId();
  } catch {
    return CLASSIC_ID;
  }
};

type Told = { picture: boolean } | null;

const tellGame = (told: () => Told) => {
  let change: Told = null;
  try {
    change = told();
  } catch (error) {
    console.warn('card themes: could not work out whether the running game is affected:', errorMessage(error));
  }
  try {
    if (change) relay.cardThemeChanged(change);
  } catch (error) {
    console.warn('card themes: the running game could not be told:', errorMessage(error));
  }
};

export const refused = (error: unknown): Refused => ({ success: false, message: errorMessage(error) });

/** Runs a change and answers its result or its refusal. Once it is saved, a game that can't be told makes it no failure. */
export const themed = <Result extends object>(
  change: () => Result,
  told: (result: Result) => Told = () => null,
): Themed<Result> => {
  let result: Result;
  try {
    result = change();
  } catch (error) {
    console.error('card themes:', error);
    return refused(error);
  }
  tellGame(() => told(result));
  return { success: true, ...result, inPlayId: themeInPlay(), digitalRunning: relay.isLive() };
};

/** For a change after which phones may be sent another theme. */
export const themedIfInPlayMoved = (change: () => void): Themed<object> => {
  const before = themeInPlay();
  return themed(
    () => {
      change();
      return {};
    },
    () => (themeInPlay() === before ? null : { picture: true }),
  );
};
