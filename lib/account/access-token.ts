/** What an access token says of itself. Its signature is the account server's business. */

const decodeJwtPayload = (token: string): { exp?: unknown; iat?: unknown } | null => {
  try {
    return JSON.parse(Buffer.from(token.split('.')[1] ?? '', 'base64url').toString());
  } catch {
    return null;
  }
};

const lifeOf = (token: string): { from: number; to: number } | null => {
  const { exp, iat } = decodeJwtPayload(token) ?? {};
  if (typeof exp !== 'number' || typeof iat !== 'number' || !exp || !iat) return null;
  return { from: iat * 1000, to: exp * 1000 };
};

/** How far this computer's clock is ahead of the server's, in milliseconds, by a token that has just been issued. */
export const clockAhead = (token: string): number => Date.now() - (lifeOf(token)?.from ?? Date.now());

/**
 * When a token should be replaced, by a clock that is so far `ahead`: with a fifth of its life left. Null for a token that does
 * not name its life.
 */
export const renewalTime = (token: string, ahead: number): number | null => {
  const life = lifeOf(token);
  return life && life.to - 0.2 * (life.to - life.from) + ahead;
};

const SOONEST = 30_000;
/** Node fires a timer at once when it is set for longer than this. */
const LONGEST = 2 ** 31 - 1;

/** How long the refresh timer waits, in milliseconds; null for a token that is never replaced ahead of time. */
export const renewalDelay = (token: string, ahead: number): number | null => {
  const at = renewalTime(token, ahead);
  return at === null ? null : Math.min(Math.max(at - Date.now(), SOONEST), LONGEST);
};
