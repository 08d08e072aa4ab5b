const SCHEDULE_MINUTES = [1, 2, 5, 15, 60, 240] as const;
export const MAX_ATTEMPTS = 12;
const JITTER = 0.2;

/** The clock and the random source, which tests replace. */
export interface Clock {
  now?: Date;
  random?: () => number;
}

/** Minutes to wait after that many failed attempts: soon at first, then every four hours. */
export const backoffMinutes = (attempts: number): number =>
  SCHEDULE_MINUTES[Math.min(Math.max(attempts, 1), SCHEDULE_MINUTES.length) - 1] as number;

/** Spread out, so that the machines of a chain of venues do not all come back in the same second after an outage. */
export const nextAttemptAt = (attempts: number, { now = new Date(), random = Math.random }: Clock = {}): string =>
  new Date(now.getTime() + backoffMinutes(attempts) * 60_000 * (1 + random() * JITTER)).toISOString();

export const isExhausted = (attempts: number): boolean => attempts >= MAX_ATTEMPTS;
