import { Refusal } from './refusal.ts';
import type { Call } from './routes.ts';

const FIVE_MINUTES = 5 * 60_000;
/** Windows that have ended are cleared away only above this many. */
const MANY = 500;

/**
 * Lets each route answer `max` requests of one connection's address within a window, and refuses the rest. Behind a tunnel
 * or a relay a whole room has one address: whatever a request says of where it came from is not believed.
 */
export const rateLimit = ({
  max,
  message,
  windowMs = FIVE_MINUTES,
}: {
  max: number;
  message: string;
  windowMs?: number;
}) => {
  const windows = new Map<string, { count: number; endsAt: number }>();

  /** Call it first thing in a route. */
  return ({ route, request }: Pick<Call, 'route' | 'request'>): void => {
    const now = Date.now();
    const key = `${route}|${request.socket.remoteAddress ?? 'unknown'}`;
    const current = windows.get(key);
    if (!current || now >= current.endsAt) {
      windows.set(key, { count: 1, endsAt: now + windowMs });
      if (windows.size > MANY) for (const [old, { endsAt }] of windows) if (endsAt <= now) windows.delete(old);
    } else if (current.count >= max) {
      const seconds = Math.ceil((current.endsAt - now) / 1000);
      throw new Refusal(429, message, { headers: { 'Retry-After': String(seconds) } });
    } else current.count += 1;
  };
};
