/** Codes that people read off a screen or a sign and type into a phone, or call across a noisy room. */
import { randomBytes } from 'node:crypto';
import { withDigits } from '../common/players/look-alikes.ts';

/**
 * The digits and capitals without I, L and O, which look like digits, and without U, so that no code spells an obscene
 * word. 32 characters: a random byte falls on each of them equally often.
 */
export const ALPHABET = '0123456789ABCDEFGHJKMNPQRSTVWXYZ';

/** The codes in use: a test, a set or a list. */
export type Taken = ((code: string) => boolean) | ReadonlySet<string> | readonly string[];

/** Draws stop after this many codes in use: they run on the event loop that also serves the venue screen. */
export const ATTEMPTS = 20;

export const isCode = (value: unknown, length: number): value is string =>
  typeof value === 'string' && value.length === length && [...value].every((character) => ALPHABET.includes(character));

/** The code that somebody typed, or the empty text when it is not a whole code of that length. */
export const normaliseCode = (input: unknown, length: number): string => {
  if (typeof input !== 'string') return '';
  const code = withDigits(input.toUpperCase().replace(/[\s._-]/g, ''));
  return isCode(code, length) ? code : '';
};

export const randomCode = (length: number): string =>
  Array.from(randomBytes(length), (byte) => ALPHABET[byte % ALPHABET.length]).join('');

const holds = (taken: unknown, code: string): boolean => {
  if (typeof taken === 'function') return !!taken(code);
  if (taken instanceof Set) return taken.has(code);
  return Array.isArray(taken) && taken.includes(code);
};

/** A random code that is not in use, or null when every draw was. */
export const generateCode = (length: number, taken?: Taken, attempts = ATTEMPTS): string | null => {
  for (let attempt = 0; attempt < attempts; attempt += 1) {
    const code = randomCode(length);
    if (!holds(taken, code)) return code;
  }
  return null;
};
