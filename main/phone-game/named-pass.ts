/**
 * The Player Pass whose code a phone sends with its request. A code is short, and gives whoever has it the player's seat: who
 * tries out codes gets no further than a few, however many connections they make.
 */
import { Allowance } from '../../lib/phone-game/allowance.ts';
import { passWithCode } from '../participation/index.ts';

const MINUTE = 60_000;

const guesses = new WeakMap<object, Allowance>();
/** Players bring the Passes of other hosts along, so a full room guesses wrong without meaning to. */
const allGuesses = new Allowance({ atOnce: 200, everyMs: 1000 });

const guessesOf = (phone: object): Allowance => {
  const known = guesses.get(phone) ?? new Allowance({ atOnce: 5, everyMs: MINUTE });
  guesses.set(phone, known);
  return known;
};

/** Its id; null for a guest, and for whoever has guessed too often. */
export const namedPass = (phone: object, code: unknown): string | null => {
  if (!code) return null;
  const allowances = [guessesOf(phone), allGuesses];
  if (allowances.some(({ spent }) => spent)) return null;
  const pass = passWithCode(code);
  if (!pass) for (const allowance of allowances) allowance.spend();
  return pass?.id ?? null;
};
