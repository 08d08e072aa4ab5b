/**
 * A player the page does not know is taken to the hosted Player Pass site once, before their first join, so that a Pass holder
 * is counted. Every other way joins at once: a Pass never stands between players and their cards.
 */
import type { ClaimContext } from '../../lib/common/players/claim-context.ts';
import { fetchClaimContext } from '../address/claim-context.ts';
import { webAddress } from '../address/web-address.ts';
import { state } from '../state.ts';
import { passCode } from '../storage/device.ts';
import { getStoredState } from '../storage/saved-game.ts';
import { tabStore } from '../storage/tab.ts';
import { keepPendingJoin, type PendingJoin } from './kept-join.ts';

const PROBED_HOST = 'bingoProbedHost';
const SIGN_IN_CONTEXT_WAIT_MS = 2500;

const cameFromSignIn = () => {
  const query = new URLSearchParams(location.search);
  return Boolean(query.get('pt') || query.get('nopass'));
};

/** Asked while the page loads: the address is tidied right after. */
export const arrivedWithAnswer = cameFromSignIn();

const probedAlready = () => arrivedWithAnswer || tabStore.get(PROBED_HOST) === '1';

/** A tab that cannot remember the trip would be sent again and again. */
const markProbed = () => {
  tabStore.set(PROBED_HOST, '1');
  return tabStore.get(PROBED_HOST) === '1';
};

/** Only an address that leads back into this very game. */
const signInFor = (context: ClaimContext | null, code: string): string | null => {
  const address = webAddress(context?.signInUrl);
  if (!address || context?.hostedReachable === false) return null;
  try {
    const back = new URL(new URL(address).searchParams.get('return') ?? '');
    const game = back.searchParams.get('code');
    return back.pathname === '/digital' && (!game || game.toUpperCase() === code.toUpperCase()) ? address : null;
  } catch {
    return null;
  }
};

const freshContext = (): Promise<ClaimContext | null> =>
  Promise.race([
    fetchClaimContext(),
    new Promise<null>((resolve) => setTimeout(() => resolve(null), SIGN_IN_CONTEXT_WAIT_MS)),
  ]);

/** Calls `go` to join now, or leaves the page; the join is then made when the player is back. */
export const signInBeforeJoining = async (passAllowed: boolean, entry: PendingJoin, go: () => void) => {
  if (!passAllowed || passCode() || probedAlready() || getStoredState().passesEnabled === false) return go();
  const address = signInFor(state.claimContext, entry.code) ?? signInFor(await freshContext(), entry.code);
  if (!address || !markProbed()) return go();
  keepPendingJoin(entry);
  location.replace(`${address}${address.includes('?') ? '&' : '?'}probe=1`);
};
