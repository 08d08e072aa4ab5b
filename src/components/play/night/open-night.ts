/** What the Play Game screen reads and follows while it is shown. */
import { handOffPhoneLogo } from '../../themes/pictures/phone-logo.ts';
import { endCheck } from '../check-winner/card-check.ts';
import { playEngine } from '../play-engine.ts';
import { playStore } from '../play-store.ts';
import { gameWindowClosed, showQr } from './game-window.ts';
import { pressKey } from './keys.ts';
import { offerScreen, reviewOffer } from './move-offers.ts';
import { readPlaylists, settleRound } from './playlist-choice.ts';
import { carryOut, warnOfPins } from './remote-presses.ts';
import { followStoredVenue } from './venue-choice.ts';

const CHECKLIST_TAB_KEY = 'pregame_checklist_tab';

const { setState, getState } = playStore;

/** A reading that fails leaves its part of the screen as it was. */
const attempt = async (work: () => Promise<unknown>) => {
  try {
    await work();
  } catch (error) {
    console.error('Play Game could not read everything:', error);
  }
};

/**
 * Runs at the start and again at each change of the settings. The venue is followed only once the
 * new settings are in the store.
 */
const readSettings = async () => {
  setState({ settings: await coreAPI.settings.getGame() });
  followStoredVenue();
};

/**
 * The round is settled after the venues are stored; if they cannot be read, it is not settled
 * here.
 */
const readVenuesAndRound = async () => {
  setState({ venues: await coreAPI.venues.list() });
  await settleRound();
};

const readPhoneGame = async () => {
  // Read together and stored together, so a failure of either leaves both as they were.
  const [digitalActive, gameCode] = await Promise.all([coreAPI.digital.isActive(), coreAPI.digital.getGameCode()]);
  setState({ digitalActive, gameCode });
  if (!digitalActive) return;
  // A live game overrides the remembered tab for now, but the choice in storage is not touched.
  setState({ checklistTab: 'digital', unseenPlayers: await coreAPI.digital.getUnseenPlayers() });
};

/**
 * Also brings the store in line with the real window: without one, the code, the played list and a
 * standing offer are cleared.
 */
const readScreens = async () => {
  const report = await coreAPI.screens.check();
  const { gameWindowOpen, display } = report;
  reviewOffer(report);
  setState({ roomHasScreen: display !== null });
  if (gameWindowOpen) setState({ gameWindowOpen });
  else gameWindowClosed();
};

/**
 * Only the claim code depends on this address, so a join code stays up when it goes.
 */
const followClaimPage = (claimUrl: string | null) => {
  setState({ claimUrl });
  if (!claimUrl && getState().projectorQr === 'claim') showQr(null);
};

/**
 * Nothing stored, or any other text, leaves the tab that the store already has.
 */
const storedTab = () => {
  const tab = localStorage.getItem(CHECKLIST_TAB_KEY);
  return tab === 'digital' || tab === 'paper' ? tab : getState().checklistTab;
};

export const chooseChecklistTab = (checklistTab: 'paper' | 'digital') => {
  setState({ checklistTab });
  localStorage.setItem(CHECKLIST_TAB_KEY, checklistTab);
};

/**
 * Each entry is the function that ends its subscription; close calls them all.
 */
const listen = () => [
  coreAPI.game.onShowLoading(({ message }) => setState({ loadingMessage: message ?? 'Working…' })),
  coreAPI.game.onHideLoading(() => setState({ loadingMessage: null })),
  coreAPI.game.onWindowClosed(gameWindowClosed),
  coreAPI.settings.onGameSettingsUpdated(() => attempt(readSettings)),
  coreAPI.playlists.onUpdated(() => attempt(readPlaylists)),
  coreAPI.players.onClaimServerInfo(({ url }) => followClaimPage(url)),
  coreAPI.screens.onChanged(() => attempt(readScreens)),
  coreAPI.screens.onVenueAvailable(offerScreen),
  coreAPI.digital.onPauseGame(() => playEngine.pauseForCheck()),
  coreAPI.digital.onActiveChanged((digitalActive, gameCode) => setState({ digitalActive, gameCode })),
  coreAPI.digital.onUnseenPlayers((unseenPlayers) => setState({ unseenPlayers })),
  coreAPI.digital.onRelayStatus(({ ended }) => ended && getState().projectorQr === 'join' && showQr(null)),
  coreAPI.remote.onCommand(carryOut),
  coreAPI.remote.onPinFailures(warnOfPins),
];

/** Answers how to stop. Once `ready` the night's playlist is settled, or the host is being asked about it. */
export const openNight = () => {
  // Set before the readings start, so that a live phone game can still switch to its own tab
  // afterwards.
  setState({ checklistTab: storedTab() });
  // Listening starts before the first readings, so a change that happens during them is not
  // missed.
  const stopListening = listen();
  addEventListener('keydown', pressKey);
  coreAPI.remote.setPlayGameListening(true);

  // Only these two hold up ready. Their failures are caught inside, so it resolves even when a
  // reading failed; the readings below run on their own.
  const ready = Promise.all([attempt(readPlaylists), attempt(readVenuesAndRound)]);
  attempt(() => playEngine.loadClipSettings());
  attempt(readSettings);
  attempt(readPhoneGame);
  attempt(readScreens);
  handOffPhoneLogo();
  attempt(async () => followClaimPage(await coreAPI.players.getClaimUrl()));
  attempt(async () => setState({ playerPassOn: await coreAPI.players.isEnabled() }));

  const close = () => {
    for (const stop of stopListening) stop();
    removeEventListener('keydown', pressKey);
    coreAPI.remote.setPlayGameListening(false);
    // Must come before the dialog is set to null, which would hide that a check was open.
    if (getState().dialog === 'check') endCheck();
    // The loading message is cleared here because the listener that would hide it has just been
    // stopped.
    setState({ dialog: null, playlistToLoad: null, loadingMessage: null });
  };
  return { ready, close };
};
