/** Decides who gets in: counts wrong PINs of every connection together, and knows the phones that once gave the right one. */
import { randomBytes } from 'node:crypto';

export const MAX_FAILS = 10;
export const WINDOW_MS = 60_000;
export const LOCK_MS = 60_000;
export const MAX_LOCK_MS = 15 * 60_000;
export const MAX_SESSION_FAILS = 30;

/** Closed lasts until the guard is reset, locked for a while. */
export type PinVerdict = 'ok' | 'wrong' | 'locked' | 'closed';

export const createPinGuard = ({
  maxFails = MAX_FAILS,
  windowMs = WINDOW_MS,
  lockMs = LOCK_MS,
  maxLockMs = MAX_LOCK_MS,
  maxSessionFails = MAX_SESSION_FAILS,
  now = Date.now,
  newPass = () => randomBytes(24).toString('hex'),
} = {}) => {
  let recentFails: number[] = [];
  let lockedUntil = 0;
  let locks = 0;
  let fails = 0;
  const passes = new Set<string>();

  return {
    /** The right PIN changes no count, so nobody can wash off their guesses by signing in between them. */
    check(pin: unknown, actual: string | null): PinVerdict {
      const time = now();
      if (fails >= maxSessionFails) return 'closed';
      if (time < lockedUntil) return 'locked';
      if (actual && pin === actual) return 'ok';
      fails += 1;
      if (fails >= maxSessionFails) return 'closed';
      recentFails = [...recentFails.filter((fail) => time - fail < windowMs), time];
      if (recentFails.length < maxFails) return 'wrong';
      recentFails = [];
      lockedUntil = time + Math.min(lockMs * 2 ** locks, maxLockMs);
      locks += 1;
      return 'locked';
    },
    issuePass(): string {
      const pass = newPass();
      passes.add(pass);
      return pass;
    },
    checkPass: (pass: unknown): pass is string => typeof pass === 'string' && pass !== '' && passes.has(pass),
    /** How many wrong PINs were tried since the last reset. */
    failures: (): number => fails,
    reset() {
      recentFails = [];
      lockedUntil = 0;
      locks = 0;
      fails = 0;
      passes.clear();
    },
  };
};
