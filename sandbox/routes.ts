import type { RouteTable, Call as WebCall } from '../lib/http/routes.ts';
import type { Account, Session } from './accounts.ts';

/** A request as a route sees it. */
export interface Call extends WebCall {
  /** The JSON sent, or an empty record. */
  readonly body: Record<string, unknown>;
  /** Who is signed in; refuses the call when nobody is. */
  signedIn(): { account: Account; session: Session };
}

/**
 * One subsystem's part of the account server: `'GET /profiles/me'` and what answers it, with a value that is sent as JSON.
 * Mind the status of a refusal: the application takes 401 and 403 on a signed-in call as the end of the session.
 */
export type Routes = RouteTable<(call: Call) => unknown>;

export const text = (value: unknown): string => (typeof value === 'string' ? value.trim() : '');
