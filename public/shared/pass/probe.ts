/** One look in at the hosted Player Pass site, which sends a player it knows straight back with a token. Once in a tab. */
import { webAddress } from '../address/web-address.ts';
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
