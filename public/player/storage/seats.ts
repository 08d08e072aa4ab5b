/** A phone keeps to one page a game: of two pages on one seat, the later would write over the other's marks. */
import { isGameCode, lastGame } from '../../shared/storage/games.ts';
import { cardsOf } from '../cards/read-cards.ts';
import { state } from '../state.ts';
import { freshSeatIn } from './saved-game.ts';

export const seatWithCardsIn = (code: string): boolean =>
  isGameCode(code) && cardsOf(freshSeatIn(code)?.cardsData).length > 0;

/** Another game that this phone is in. A player who has just pressed Join here means this one. */
export const seatHeldElsewhere = (): string | null => {
  const held = state.joinPressed ? null : lastGame();
  return held && held !== state.gameCode && seatWithCardsIn(held) ? held : null;
};
