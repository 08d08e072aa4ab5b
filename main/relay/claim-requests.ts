/** Phones' requests to the claim pages of Player Passes, which come over the relay and are answered by a server of our own. */
import { notFound, proxyTo, type RelayedAnswer, type RelayedRequest } from '../../lib/vendor/relay-host/index.ts';

let answer: ReturnType<typeof proxyTo> | null = null;

/**
 * Says where this application's claim server listens, and null when it does not. Another copy may hold its port: its database
 * must not answer.
 */
export const setClaimServer = (address: string | null) => {
  answer = address ? proxyTo(address) : null;
};

export const claimServerReady = (): boolean => answer !== null;

export const claimRequestFromRelay = (request: RelayedRequest): RelayedAnswer | Promise<RelayedAnswer> =>
  answer ? answer(request) : notFound();
