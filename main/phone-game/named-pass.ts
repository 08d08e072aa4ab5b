/**
 * The Player Pass whose code a phone sends with its request. A code is short, and gives whoever has it the player's seat: who
 * tries out codes gets no further than a few, however many connections they make.
 */
import { Allowance } from '../../lib/phone-game/allowance.ts';
import { normalisePlayerCode } from '../../lib/players/player-code.ts';
import { passSeenOn, passWithCode } from '../participation/index.ts';

const MINUTE = 60_000;

const guesses = new WeakMap<object, Allowance>();
/** Players bring the Passes of other hosts along, so a full room guesses wrong without meaning to. */
const allGuesses = new Allowance({ atOnce: 200, everyMs: 1000 });
/** Whoever sends one of these again learns nothing, and a phone does so each time it comes back. */
const wrong = new Set<string>();

const guessesOf = (phone: object): Allowance => {
  const known = guesses.get(phone) ?? new Allowance({ atOnce: 5, everyMs: MINUTE });
  guesses.set(phone, known);
  return known;
};

/** Its id; null for a guest, and for whoever has guessed too often. */
export const namedPass = (phone: object, typed: unknown, deviceId: string | null): string | null => {
  const code = normalisePlayerCode(typed);
  if (!code) return null;
  const pass = passWithCode(code);
  // Whoever uses up the guesses of the whole room must not make guests of its regulars.
  if (pass && passSeenOn(pass.id, deviceId)) return pass.id;
  const allowances = wrong.has(code) ? [] : [guessesOf(phone), allGuesses];
  if (allowances.some(({ spent }) => spent)) return null;
  if (pass) return pass.id;
  for (const allowance of allowances) allowance.spend();
  wrong.add(code);
  return null;
};
