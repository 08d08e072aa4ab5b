/** Phones' requests to the claim pages of Player Passes, which come over the relay and are answered by a server of our own. */
import type { RelayedAnswer, RelayedRequest } from '../../lib/vendor/relay-host/index.ts';
import { notFound, proxyTo } from '../../lib/vendor/relay-host/proxy.ts';

let answer: ReturnType<typeof proxyTo> | null = null;

export const useClaimServer = (address: string | null) => {
  answer = address ? proxyTo(address) : null;
};

export const claimServerReady = (): boolean => answer !== null;

export const claimRequestFromRelay = (request: RelayedRequest): RelayedAnswer | Promise<RelayedAnswer> =>
  answer ? answer(request) : notFound();
