/** What an access token says of itself. Its signature is the account server's business. */

const decodeJwtPayload = (token: string): { exp?: unknown; iat?: unknown } | null => {
  try {
    return JSON.parse(Buffer.from(token.split('.')[1] ?? '', 'base64url').toString());
  } catch {
    return null;
  }
};

/** When a token should be replaced: with a fifth of its life left. Null for a token that does not name its life. */
export const renewalTime = (token: string): number | null => {
  const { exp, iat } = decodeJwtPayload(token) ?? {};
  if (typeof exp !== 'number' || typeof iat !== 'number' || !exp || !iat) return null;
  return (exp - 0.2 * (exp - iat)) * 1000;
};

const SOONEST = 30_000;
/** Node fires a timer at once when it is set for longer than this. */
const LONGEST = 2 ** 31 - 1;

/** How long the refresh timer waits, in milliseconds; null for a token that is never replaced ahead of time. */
export const renewalDelay = (token: string): number | null => {
  const at = renewalTime(token);
  return at === null ? null : Math.min(Math.max(at - Date.now(), SOONEST), LONGEST);
};
