/** A player is counted for tonight's round here, with the cards in their hand or on their phone. */
import '../shared/styles/base.css';
import '../shared/styles/passes.css';
import '../shared/styles/rows.css';
import './round.css';
import type { ClaimGameContext } from '../../lib/common/claims/answers.ts';
import { ask } from '../shared/ask.ts';
import { watchKeyboard } from '../shared/keyboard.ts';
import { UNREACHABLE } from '../shared/message.ts';
import { fetchClaimContext } from '../shared/pass/claim-context.ts';
import { probeHostedSite, signInAddress } from '../shared/pass/probe.ts';
import { redeem, takeToken } from '../shared/pass/token.ts';
import { forgetPass, keepPass, passCode } from '../shared/storage/device.ts';
import { offerSignIn, showBlocked } from './blocked.ts';
import { watchClaim } from './claim.ts';
import { showOffer } from './offer.ts';

const modeInAddress = new URLSearchParams(location.search).get('mode');
const asked = modeInAddress === 'paper' || modeInAddress === 'digital' ? modeInAddress : null;

/** True when the player is signed in, or had no token to sign in with. */
const signIn = async (): Promise<boolean> => {
  const token = takeToken();
  if (!token) return true;
  try {
    const pass = await redeem(token);
    if ('code' in pass) {
      keepPass(pass.code, pass.name);
      return true;
    }
    showBlocked('Could not sign you in', pass.refusal || 'Ask the host for help, or create a Pass below.');
  } catch {
    showBlocked('Could not sign you in', UNREACHABLE);
  }
  return false;
};

const askWhoThisIs = async () => {
  showBlocked('Who are you?', 'Sign in to your Player Pass and we will bring you straight back to claim this round.');
  const context = await fetchClaimContext(asked === 'paper' ? 'round-paper' : 'round');
  if (!probeHostedSite(context)) offerSignIn(signInAddress(context));
};

const load = async () => {
  const code = passCode();
  const query = `code=${encodeURIComponent(code ?? '')}${asked ? `&mode=${asked}` : ''}`;
  const { ok, status, body } = await ask<ClaimGameContext & { error: string }>(`/api/claim/game-context?${query}`);
  if (!ok) {
    // A relay names its refusals; of the host's own, only the one of a busy room is worth reading.
    if (body.message && (body.error || status === 429)) showBlocked('Not available right now', body.message);
    else if (status === 404) showBlocked('Not available', 'Player Passes are not switched on for this game.');
    else throw new Error(`HTTP ${status}`);
  } else if (!body.live) {
    showBlocked('No game running', 'There is no game on right now. Scan the code again when the next round starts.');
  } else if (!code || typeof body.displayName !== 'string') {
    // A code that this host does not know helps nobody, and would keep the other pages from asking.
    forgetPass();
    await askWhoThisIs();
  } else {
    showOffer(body);
    watchClaim(code, body.mode ?? null);
  }
};

const start = async () => {
  watchKeyboard();
  if (!(await signIn())) return;
  await load().catch(() => showBlocked('Could not reach the host', 'Check you are still connected, then try again.'));
};

start();
