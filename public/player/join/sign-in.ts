/**
 * A player the page does not know is taken to the hosted Player Pass site once, before their first join, so that a Pass holder
 * is counted. Every other way joins at once: a Pass never stands between players and their cards.
 */
import type { ClaimContext } from '../../../lib/common/players/claim-context.ts';
import { webAddress } from '../../shared/address/web-address.ts';
import { fetchClaimContext } from '../../shared/pass/claim-context.ts';
import { leaveForProbe, probedAlready } from '../../shared/pass/probe.ts';
import { passCode } from '../../shared/storage/device.ts';
import { state } from '../state.ts';
import { getStoredState } from '../storage/saved-game.ts';
import { keepPendingJoin, type PendingJoin } from './kept-join.ts';

const SIGN_IN_CONTEXT_WAIT_MS = 2500;

/** Only an address that leads back into this very game. */
const signInFor = (context: Partial<ClaimContext> | null, code: string): string | null => {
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

const freshContext = () =>
  Promise.race([
    fetchClaimContext('digital'),
    new Promise<null>((resolve) => setTimeout(() => resolve(null), SIGN_IN_CONTEXT_WAIT_MS)),
  ]);

/** Calls `go` to join now, or leaves the page; the join is then made when the player is back. */
export const signInBeforeJoining = async (passAllowed: boolean, entry: PendingJoin, go: () => void) => {
  if (!passAllowed || passCode() || probedAlready() || getStoredState().passesEnabled === false) return go();
  const address = signInFor(state.claimContext, entry.code) ?? signInFor(await freshContext(), entry.code);
  if (address) keepPendingJoin(entry);
  if (!address || !leaveForProbe(address)) go();
};
