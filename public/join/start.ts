/** Paper or phone? The first question of the night, which one tap answers. */
import '../shared/styles/base.css';
import '../shared/styles/passes.css';
import './join.css';
import type { ClaimContext } from '../../lib/common/claims/answers.ts';
import { gameLink } from '../shared/address/game-link.ts';
import { find } from '../shared/find.ts';
import { make } from '../shared/make.ts';
import { fetchClaimContext } from '../shared/pass/claim-context.ts';
import { probeHostedSite, signInAddress } from '../shared/pass/probe.ts';
import { redeem, takeToken } from '../shared/pass/token.ts';
import { forgetPass, keepPass, passCode, passName } from '../shared/storage/device.ts';
import { CHOICES, choicesFor } from './choices.ts';
import { holdsCards } from './held-cards.ts';

/**
 * Read once at load. It comes before the context's game code in the phone link, and it is what the
 * check for held cards is given.
 */
const codeInAddress = new URLSearchParams(location.search).get('code');
/**
 * Null until the host's answer is in, and draw has to cope with both states.
 */
let context: Partial<ClaimContext> | null = null;
/** Why the player could not be signed in. */
let refusal = '';

/**
 * Worked out afresh at each draw, because the context can bring a code that the page's own address
 * did not have.
 */
const gameAddress = () => gameLink('/digital', codeInAddress ?? context?.gameCode);

/**
 * Built from empty each time, so repeated draws do not pile up notes. A refusal comes first, and
 * the line for a signed-in or signed-out player still follows it.
 */
const drawNote = (signedIn: boolean, address: string) => {
  const note = find('note');
  note.replaceChildren();
  if (refusal) {
    note.append(
      make('span', { className: 'refusal' }, `${refusal} You can still play tonight as a guest.`),
      make('br'),
    );
  }
  if (signedIn) {
    if (address)
      note.append('Not you? ', make('a', { href: address, className: 'plain-link' }, 'Sign in to your own Pass'));
  } else {
    note.append(`${address ? 'One sign-in lasts for weeks. ' : ''}You do not need a Pass to play tonight.`);
  }
};

/** Elements stay the same ones: a tap that is under way must not be lost. */
const draw = () => {
  const signedIn = passCode() !== null;
  // While nothing is known the game counts as live, so the usual question shows at once. After an
  // answer only an explicit true does: a context without gameLive asks about paper cards.
  const live = context === null || context.gameLive === true;
  const address = signInAddress(context);
  const name = passName();

  find('question').textContent = live
    ? 'How are you playing tonight?'
    : 'Playing on paper tonight? Claim your cards here so they count.';
  const who = find('who');
  who.hidden = !signedIn;
  who.textContent = name ? `Signed in as ${name}.` : 'Signed in with your Player Pass.';

  const choices = choicesFor({ signedIn, live, canSignIn: address !== '' });
  // An id without a choice has its link hidden and keeps its old words, which nobody sees.
  for (const id of CHOICES) {
    const choice = choices[id];
    const link = find<HTMLAnchorElement>(id);
    link.hidden = !choice;
    link.classList.toggle('go', choice?.advised === true);
    const [title, line] = link.children;
    if (title && line && choice) [title.textContent, line.textContent] = [choice.title, choice.line];
  }
  find<HTMLAnchorElement>('phone').href = gameAddress();
  if (address) find<HTMLAnchorElement>('sign-in').href = address;
  drawNote(signedIn, address);
};

const signIn = async (token: string) => {
  // A failed request is turned into the same shape as a refusal, so one test for a code covers
  // both and start goes on to the guest choices.
  const pass = await redeem(token).catch(() => ({ refusal: 'We could not reach the host to sign you in.' }));
  if (!('code' in pass)) refusal = pass.refusal || 'We could not sign you in.';
  else if (!keepPass(pass.code, pass.name)) {
    // The next page would not know them, so this one does not say that it does.
    forgetPass();
    refusal = 'This phone is blocking storage, so we cannot keep you signed in and tonight cannot be counted.';
  }
};

const start = async () => {
  // Drawn before anything is awaited, so the choices can be tapped while a token is being
  // redeemed.
  draw();
  const token = takeToken();
  // Awaited before the check for held cards, since that may leave the page and cut the sign-in
  // short.
  if (token) await signIn(token);
  if (holdsCards(codeInAddress)) {
    // Replacing keeps this page out of the history, so Back from the game does not land here and
    // get sent forward again.
    location.replace(gameAddress());
    return;
  }
  // Shows how the sign-in went without waiting for the context, which may be slow.
  draw();
  context = await fetchClaimContext('join');
  if (!probeHostedSite(context)) draw();
};

// Back from a page on which the player may have signed in.
addEventListener('pageshow', ({ persisted }) => persisted && draw());
start();
