/** The games that this phone has been in, each under its code: on the relay all of them share one store. */
import { isRecord, numberOf } from './read.ts';
import { storage } from './store.ts';

const LAST_GAME_KEY = 'bingoLastGame';
const GAME_CODE = /^[A-Z0-9]{1,16}$/;

/** A seat younger than this is in a game that the phone may still be in. */
const SEAT_FRESH_MS = 12 * 60 * 60 * 1000;

/** Older pages saved their game without its code. */
export const GAME_STATE_KEY = 'bingoGameState';
export const keyOfGame = (code: string | null) => (code ? `${GAME_STATE_KEY}:${code}` : GAME_STATE_KEY);

export const isGameCode = (code: unknown): code is string => typeof code === 'string' && GAME_CODE.test(code);

/** The game this phone last took a seat in. */
export const lastGame = (): string | null => {
  const code = storage.get(LAST_GAME_KEY)?.toUpperCase();
  return isGameCode(code) ? code : null;
};

export const setLastGame = (code: string) => storage.set(LAST_GAME_KEY, code);

/** What a store gives back may have been written by another version, or damaged. */
export const parseGame = (text: string | null): Record<string, unknown> | null => {
  try {
    const game: unknown = JSON.parse(text ?? '');
    return isRecord(game) ? game : null;
  } catch {
    return null;
  }
};

export const seatIsFresh = (game: Record<string, unknown> | null): boolean => {
  const age = Date.now() - (numberOf(game?.seatAt) ?? Number.NaN);
  return age >= 0 && age < SEAT_FRESH_MS;
};
