/** The running phone game together with the way to its phones. */
import type { HostEvents } from '../../lib/common/phone-game/protocol.ts';
import type { PhoneNamespace } from '../../lib/common/relay/phones.ts';
import { currentDigitalGame, type DigitalGame, forgetDigitalGame } from '../game/index.ts';
import { push } from '../shell/index.ts';
import { mainWindow } from '../windows/index.ts';
import type { PhoneWay } from './way.ts';

/** What stays as it was when the game began, whatever the host changes since. */
interface Opening {
  way: PhoneWay;
  /** Whether the room sees that somebody called. */
  showBingoAlert: boolean;
  /** Its players were sent home. It stays only until they are counted and its cards are free. */
  over?: true;
}

export interface LiveGame extends Opening {
  game: DigitalGame;
  /** Every phone of the game. */
  phones: PhoneNamespace<HostEvents>;
}

let opening: Opening | null = null;

/** The phone game, from its start until it is stopped. One that the relay has ended is still to be stopped. */
export const liveGame = (): LiveGame | null =>
  currentDigitalGame && opening ? { ...opening, game: currentDigitalGame, phones: opening.way.phones } : null;

/** The code by which players still find the game. */
export const openGameCode = (): string | null => {
  const live = liveGame();
  return live && !live.over ? live.game.code : null;
};

const notifyDigitalActive = () => {
  const code = openGameCode();
  push(mainWindow(), 'digital-active-changed', code !== null, code);
};

/** Lets the game that has just begun be played. */
export const goLive = (how: Opening) => {
  opening = how;
  notifyDigitalActive();
};

export const noteGameOver = () => {
  if (opening) opening.over = true;
  notifyDigitalActive();
};

export const forgetLiveGame = () => {
  opening = null;
  forgetDigitalGame();
  notifyDigitalActive();
};
