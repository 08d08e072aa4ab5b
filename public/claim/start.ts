/** A newcomer gets a Player Pass here. Whoever has one is sent on to the game or the round, or welcomed back. */
import '../shared/styles/base.css';
import '../shared/styles/passes.css';
import './claim.css';
import type { ClaimContext, PassClaimed } from '../../lib/common/claims/answers.ts';
import { gameLink } from '../shared/address/game-link.ts';
import { find } from '../shared/find.ts';
import { watchKeyboard } from '../shared/keyboard.ts';
import { say, UNREACHABLE } from '../shared/message.ts';
import { askClaimContext } from '../shared/pass/claim-context.ts';
import { probeHostedSite, signInAddress } from '../shared/pass/probe.ts';
import { redeem, takeToken } from '../shared/pass/token.ts';
import { keepPass, passCode, passName } from '../shared/storage/device.ts';
import { storage } from '../shared/storage/store.ts';
import { showView } from '../shared/views.ts';
import { formIsTouched, typing, watchForm } from './form.ts';

const link = (id: string) => find<HTMLAnchorElement>(id);

const showDone = (code: string, welcome: string) => {
  find('held-code').textContent = code;
  find('welcome').textContent = welcome;
  showView('done');
};

const onCreated = ({ code, displayName }: PassClaimed) => {
  storage.set('bingoPassCode', code);
  link('hosted').hidden = find('sign-in-row').hidden;
  showDone(code, `Welcome, ${displayName}.`);
};

const signIn = async (token: string) => {
  find('waiting-for').textContent = 'Signing you in…';
  showView('waiting');
  try {
    const pass = await redeem(token);
    if ('code' in pass) {
      keepPass(pass.code, pass.name);
      return;
    }
    showView('create');
    say(pass.refusal || 'Could not sign you in. Try the form below.');
  } catch {
    showView('create');
    say(UNREACHABLE);
  }
};

/** Everything that both the form and its end may show, whichever the player gets to see. */
const drawOffers = (context: Partial<ClaimContext> | null) => {
  const { businessName, gameLive, roundLive, gameCode } = context ?? {};
  if (businessName) {
    find('consent-line').textContent =
      `Yes, I’d like to hear from ${businessName} about upcoming games and promotions.`;
    find('consent-row').hidden = false;
  }
  link('game').href = gameLink('/join', gameCode);
  link('game').hidden = !gameLive;
  link('round').hidden = Boolean(gameLive) || !roundLive;
  find('not-started').hidden = Boolean(gameLive || roundLive);
  const address = signInAddress(context);
  find('sign-in-row').hidden = !address;
  if (address) for (const id of ['sign-in', 'hosted']) link(id).href = address;
};

const goOn = async () => {
  // Whoever makes a Pass while the host is asked stays where their code is shown.
  const code = passCode();
  const context = await askClaimContext('claim').catch(() => undefined);
  if (context === undefined) {
    if (code) showView('create');
    return;
  }
  if (!formIsTouched() && probeHostedSite(context)) {
    await typing();
    // The way to the other site can take long. It is given up, before what was typed is lost.
    stop();
  }
  if (code && context?.gameLive) location.replace(gameLink('/join', context.gameCode));
  else if (code && context?.roundLive) location.replace('/claim/round');
  else {
    drawOffers(context);
    const name = passName();
    if (code) showDone(code, name ? `Welcome back, ${name}.` : 'Welcome back.');
  }
};

const start = async () => {
  watchKeyboard();
  watchForm(onCreated);
  // Whoever is known never gets a glimpse of the form.
  if (!passCode()) showView('create');
  const token = takeToken();
  if (token) await signIn(token);
  await goOn();
};

start();
