/** Phones' requests to the claim pages of Player Passes, which come over the relay and are answered by a server of our own. */
import type { RelayedAnswer, RelayedRequest } from '../../lib/vendor/relay-host/index.ts';
import { notFound, proxyTo } from '../../lib/vendor/relay-host/proxy.ts';
import { playerIdentityEnabled } from '../account/index.ts';

/** Starts the claim server where it is missing. Fails, in words for the host, when it cannot listen. */
export type OpenClaimServer = () => Promise<unknown>;

let openClaimServer: OpenClaimServer;
let answer: ReturnType<typeof proxyTo> | null = null;

export const openClaimServerWith = (open: OpenClaimServer) => {
  openClaimServer = open;
};

export const useClaimServer = (address: string | null) => {
  answer = address ? proxyTo(address) : null;
};

export const claimServerReady = (): boolean => answer !== null;

/** The relay is to offer players no pages whose every request would go unanswered. */
export const requireClaimServer = async () => {
  if (playerIdentityEnabled()) await openClaimServer();
};

export const claimRequestFromRelay = (request: RelayedRequest): RelayedAnswer | Promise<RelayedAnswer> =>
  answer ? answer(request) : notFound();
