/*
 * Binds the shared code functions to a single length, so checking, reading and drawing venue codes
 * agree on it.
 */
import { ATTEMPTS, generateCode, isCode, normaliseCode, type Taken } from './short-code.ts';

export const CODE_LENGTH = 8;

export const isVenueCode = (value: unknown): value is string => isCode(value, CODE_LENGTH);

/** The venue code that somebody typed, or the empty text. */
export const normaliseVenueCode = (input: unknown): string => normaliseCode(input, CODE_LENGTH);

export const generateVenueCode = (taken?: Taken, attempts = ATTEMPTS): string => {
  const code = generateCode(CODE_LENGTH, taken, attempts);
  // Null means that each draw was in use. No longer code is tried, since `isVenueCode` accepts
  // this one length.
  if (!code) throw new Error('Could not generate an unused venue code');
  return code;
};
