import { GAME_STATE_KEY, isGameCode, keyOfGame, lastGame, parseGame, seatIsFresh } from '../shared/storage/games.ts';
import { storage } from '../shared/storage/store.ts';

/** Whether this phone holds cards in the game that the address names; without a code, in the one it was last in tonight. */
export const holdsCards = (codeInAddress: string | null): boolean => {
  const named = codeInAddress?.toUpperCase();
  const code = named ? (isGameCode(named) ? named : null) : lastGame();
  const saved = parseGame(storage.get(keyOfGame(code)) ?? storage.get(GAME_STATE_KEY));
  if (!saved?.gameCode || !Array.isArray(saved.cardsData) || saved.cardsData.length === 0) return false;
  if (codeInAddress) return saved.gameCode === codeInAddress;
  return !code || seatIsFresh(saved);
};
