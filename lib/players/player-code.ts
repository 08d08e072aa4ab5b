import { ATTEMPTS, generateCode, isCode, normaliseCode, type Taken } from './short-code.ts';

export const CODE_LENGTH = 6;
export const MAX_CODE_LENGTH = 10;

/** A code keeps the length it was issued at, so every length is a real one. */
const LENGTHS = Array.from({ length: MAX_CODE_LENGTH - CODE_LENGTH + 1 }, (_, extra) => CODE_LENGTH + extra);

export const isPlayerCode = (value: unknown): value is string => LENGTHS.some((length) => isCode(value, length));

/** The player code that somebody typed, or the empty text. */
export const normalisePlayerCode = (input: unknown): string =>
  LENGTHS.map((length) => normaliseCode(input, length)).find((code) => code !== '') ?? '';

/** A free player code; longer than usual when the short ones are crowded, so that no player is refused a Pass. */
export const generatePlayerCode = (taken?: Taken, attempts = ATTEMPTS): string => {
  for (const length of LENGTHS) {
    const code = generateCode(length, taken, attempts);
    if (code) return code;
  }
  throw new Error('Could not generate an unused player code');
};
