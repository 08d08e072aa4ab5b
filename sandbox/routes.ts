import type { Account, Session } from './accounts.ts';

/** A request as a route sees it. */
export interface Call {
  /** The named parts of the path. */
  readonly params: Record<string, string | undefined>;
  readonly query: URLSearchParams;
  /** The JSON sent, or an empty record. */
  readonly body: Record<string, unknown>;
  /** Who is signed in; refuses the call when nobody is. */
  signedIn(): { account: Account; session: Session };
}

/** Answers with a value, sent as JSON, or with a whole response. */
export type Route = (call: Call) => unknown;

/** One subsystem's part of the account server: `'GET /profiles/me'` and what answers it. */
export type Routes = Record<`${'GET' | 'POST' | 'PATCH' | 'DELETE'} /${string}`, Route>;

/**
 * Thrown by a route: the status and the words that the host gets to read. Mind the status: the application takes 401 and
 * 403 on a signed-in call as the end of the session.
 */
export class Refusal extends Error {
  readonly status: number;

  constructor(status: number, message: string) {
    super(message);
    this.status = status;
  }
}

export const text = (value: unknown): string => (typeof value === 'string' ? value.trim() : '');
