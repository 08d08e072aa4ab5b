/** One look in at the hosted Player Pass site, which sends a player it knows straight back with a token. Once in a tab. */
import type { ClaimContext } from '../../../lib/common/claims/answers.ts';
import { webAddress } from '../address/web-address.ts';
import { passCode } from '../storage/device.ts';
import { tabStore } from '../storage/tab.ts';
import { cameFromSignIn } from './token.ts';

const PROBED_HOST = 'bingoProbedHost';

export const probedAlready = () => cameFromSignIn || tabStore.get(PROBED_HOST) === '1';

/** Leaves the page for `signInUrl`. False when the tab cannot remember the trip: it would be sent again and again. */
export const leaveForProbe = (signInUrl: unknown): boolean => {
  const address = webAddress(signInUrl);
  if (!address) return false;
  tabStore.set(PROBED_HOST, '1');
  if (tabStore.get(PROBED_HOST) !== '1') return false;
  location.replace(`${address}${address.includes('?') ? '&' : '?'}probe=1`);
  return true;
};

/** True when the page is being left, to find out who the player is. */
export const probeHostedSite = (context: Partial<ClaimContext> | null): boolean =>
  !passCode() && !probedAlready() && context?.hostedReachable !== false && leaveForProbe(context?.signInUrl);

/** Where a player can sign in; empty when there is no such place. */
export const signInAddress = (context: Partial<ClaimContext> | null): string =>
  webAddress(context?.signInUrl) || webAddress(context?.passUrl);
