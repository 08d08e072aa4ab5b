/** From the page's load to a join form, or to the cards of a game that goes on. */
import '../shared/styles/base.css';
import './styles/page.css';
import './styles/boxes.css';
import './styles/cards.css';
import '../shared/styles/rows.css';
import './styles/round-claim.css';
import { webAddress } from '../shared/address/web-address.ts';
import { fetchClaimContext } from '../shared/pass/claim-context.ts';
import { passName } from '../shared/storage/device.ts';
import { lastGame } from '../shared/storage/games.ts';
import { logoOf, nameGameInUrl, onSharedAddress } from './address/address-bar.ts';
import { codeFromAddress } from './address/game-code.ts';
import { releaseWakeLock, wakeLockOnTap } from './boxes/wake-lock.ts';
import { scheduleFitCardText } from './cards/fit-text.ts';
import { watchCardPager } from './cards/pager.ts';
import { bindSocketsWith, connectTo, gameOf } from './connection/page-socket.ts';
import { watchVisibility } from './connection/status.ts';
import { callBingo, codeField, joinForm, logo, nameField } from './elements.ts';
import { offerCardCounts, watchCardCount } from './join/card-count.ts';
import { makeKeptJoin, pressJoin } from './join/join.ts';
import { redeemFromUrl } from './join/pass-handback.ts';
import { onCallPress } from './play/call-bingo.ts';
import { unlockAudioOnTouch } from './play/sound.ts';
import { watchSquares } from './play/taps.ts';
import { restoreSavedGame } from './restore.ts';
import { watchCardOptions } from './settings/settings.ts';
import { state } from './state.ts';
import { forgetGamesBut, moveOldEntry } from './storage/earlier-games.ts';
import { forgetSavedGame, freshSeatIn } from './storage/saved-game.ts';
import { bindGameSocketHandlers } from './wiring.ts';

/** A game without a logo shows no broken picture. */
const watchLogo = () => {
  const showIfLoaded = () => logo.classList.toggle('missing', logo.naturalWidth === 0);
  logo.addEventListener('load', showIfLoaded);
  logo.addEventListener('error', showIfLoaded);
  if (logo.complete) showIfLoaded();
};

/** The host knows which game runs here. The page's guess gives way to it, but no code that the player has typed. */
const correctGuess = (guessed: string | null, hostsCode: string) => {
  const typed = codeField.value.trim().toUpperCase();
  if (hostsCode === state.gameCode || (typed && typed !== guessed)) return;
  const wrong = state.gameCode;
  if (wrong) forgetSavedGame();
  state.gameCode = hostsCode;
  codeField.value = hostsCode;
  if (wrong && state.socket && gameOf(state.socket) === wrong) connectTo(hostsCode);
};

const learnFromHost = async (guessed: string | null) => {
  const context = await fetchClaimContext('digital');
  if (!context) return;
  state.claimContext = context;
  state.cachedPassUrl = webAddress(context.passUrl) || state.cachedPassUrl;
  if (typeof context.gameCode === 'string' && context.gameCode) correctGuess(guessed, context.gameCode.toUpperCase());
};

/** Without a code in its address the page opens the game this phone is still in. */
const findLastGame = () => {
  const last = lastGame();
  if (state.gameCode || !last || !freshSeatIn(last)) return;
  state.gameCode = last;
  nameGameInUrl(last);
};

/** On a slow connection a player can be quicker than this script: until it is there, the form only notes the press. */
const pressJoinAgain = () => {
  const { pressed } = joinForm.dataset;
  delete joinForm.dataset.pressed;
  if (pressed && !joinForm.hidden) pressJoin();
};

const watchForm = () => {
  watchCardCount();
  joinForm.onsubmit = null;
  joinForm.addEventListener('submit', (event) => {
    event.preventDefault();
    pressJoin();
  });
};

const watchPage = () => {
  watchLogo();
  watchVisibility();
  watchCardPager();
  watchCardOptions();
  watchSquares();
  unlockAudioOnTouch();
  callBingo.addEventListener('click', onCallPress);
  // Caught before any other listener can stop them.
  for (const event of ['click', 'touchend']) document.addEventListener(event, wakeLockOnTap, true);
  window.addEventListener('resize', scheduleFitCardText);
  window.addEventListener('pagehide', releaseWakeLock);
};

const connect = (guessed: string | null) => {
  watchPage();
  if (guessed && onSharedAddress()) logo.src = logoOf(guessed);
  learnFromHost(guessed);
  // A player who was quicker has the connection already.
  if (!state.socket) connectTo(state.gameCode);
  redeemFromUrl().then(makeKeptJoin);
};

const start = () => {
  bindSocketsWith(bindGameSocketHandlers);
  watchForm();
  const guessed = codeFromAddress(location);
  state.gameCode = guessed;
  codeField.value = guessed ?? codeField.value;
  offerCardCounts(2);

  moveOldEntry();
  findLastGame();
  forgetGamesBut(state.gameCode, lastGame());
  restoreSavedGame();

  nameField.value ||= passName() ?? '';
  pressJoinAgain();
  // The rest takes a slow phone longer than all of this, and the form can take a press before.
  setTimeout(connect, 0, guessed);
};

start();
