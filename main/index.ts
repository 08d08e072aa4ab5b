/** One run of the application, from start to quit. */
import { MAKER_SITE } from '../lib/common/maker.ts';
import {
  checkTokenAfterWake,
  ensureFreshToken,
  migrateLegacyAuthToken,
  playerIdentityEnabled,
  readProfile,
  registerAccount,
  scheduleTokenRefresh,
} from './account/index.ts';
import { registerCards } from './cards/index.ts';
import { claimServerFollowsSwitch, claimServerPort, openPhoneWay, registerClaims } from './claims/index.ts';
import { registerCloseToBingo } from './close-to-bingo/index.ts';
import { registerCompetitions } from './competitions/index.ts';
import { initDB } from './database/index.ts';
import { registerDemoNight, removeUnfinishedTracks } from './demo-night/index.ts';
import { backfillMilestones, registerGame } from './game/index.ts';
import { registerHelp } from './help/index.ts';
import { answerSecondLaunches } from './launches.ts';
import { registerLibrary } from './library/index.ts';
import { registerPacks } from './packs/index.ts';
import { registerParticipation } from './participation/index.ts';
import { registerPhoneGame } from './phone-game/index.ts';
import { registerPlay, songsInPlay } from './play/index.ts';
import { registerPlayers } from './players/index.ts';
import { registerPromos } from './promos/index.ts';
import { quitApp, restartApp } from './quit.ts';
import { cardThemeChanged, registerRelay, relayGameIsLive, removeTunnelConfigurations } from './relay/index.ts';
import { registerRemote } from './remote/index.ts';
import { desktop, onWake } from './shell/index.ts';
import { registerSounds } from './sounds/index.ts';
import { registerSync, startSyncLoop } from './sync/index.ts';
import { registerSystem } from './system/index.ts';
import { picturesForRelay, registerThemes } from './themes/index.ts';
import { registerTransfer, restoreAtStart } from './transfer/index.ts';
import { registerUpdates, removeVersionsBefore } from './updates/index.ts';
import { registerVenues } from './venues/index.ts';
import { createMainWindow, registerWindows, tellStartFailure, watchScreens } from './windows/index.ts';

/** The training video's player refuses pages that do not say where they come from, as pages from files cannot. */
const allowYouTubeEmbeds = () =>
  desktop.addHeader(['https://*.youtube.com/*', 'https://*.youtube-nocookie.com/*'], 'Referer', MAKER_SITE);

/**
 * Runs at start and again after a browser crash, so both steps must bear being repeated.
 */
const openConsole = async () => {
  await createMainWindow();
  await allowYouTubeEmbeds();
};

const start = async () => {
  // Its first window gets ready while the database does. A failure comes up again when the console is to open.
  desktop.start().catch(() => {});
  // initDB returns its failure instead of throwing it. The steps below that use stored data must
  // stay after this check.
  const failure = initDB();
  if (failure) {
    // Only a damaged database passes restoreAtStart along. The throw that follows skips the rest
    // of the start and leads to quitApp through the catch at the end.
    await tellStartFailure(failure.why, failure.isDamaged ? restoreAtStart : undefined);
    throw new Error('Database initialization failed');
  }
  claimServerFollowsSwitch();
  // Not awaited: the start goes on meanwhile, and a failure is only logged.
  removeTunnelConfigurations().catch((error) => console.error('Tunnel clean-up error:', error));
  removeUnfinishedTracks();
  // Needs the open database. It catches its own errors, so a failed backfill does not stop the
  // start.
  backfillMilestones();
  migrateLegacyAuthToken();
  scheduleTokenRefresh();
  onWake(checkTokenAfterWake);
  // Awaited, so the console opens only after this has settled. A rejection here would end the
  // application, as any in this function does.
  await ensureFreshToken();
  await openConsole();
  watchScreens();
  readProfile();
  if (playerIdentityEnabled()) startSyncLoop();
  removeVersionsBefore();
};

// A step that fails must not end the night for the whole room.
process.on('uncaughtException', (error) => console.error('Uncaught error:', error));
// A listener replaces Node's default of ending the process at once, so these signals take the same
// way out as closing the last window.
for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP'] as const) process.on(signal, quitApp);

// These calls run before start, so handlers are attached before a window can ask for anything. The
// database is opened only in start, so registering must not rely on it.
registerAccount();
registerSync();
registerSounds();
registerPromos();
registerUpdates(restartApp);
registerPacks();
registerHelp();
registerSystem();
registerLibrary(songsInPlay);
registerCards();
// Themes and relay each use something of the other. They are joined by the functions passed here
// and in registerRelay below.
registerThemes({ cardThemeChanged, isLive: relayGameIsLive });
registerParticipation();
registerRelay({ themePictures: picturesForRelay, openClaimServer: claimServerPort });
registerGame();
registerPlay();
registerPlayers();
registerCloseToBingo();
registerCompetitions();
registerPhoneGame(openPhoneWay);
registerClaims();
registerVenues();
registerTransfer();
registerRemote();
registerDemoNight();
registerWindows();
answerSecondLaunches();

desktop.on('all-closed', quitApp);
// This process outlives the browser, so only the console is opened again; start is not repeated,
// and the database stays open. If opening fails as well, the application quits.
desktop.on('browser-crashed', () => {
  console.error('The browser broke down; opening the console again');
  openConsole().catch(quitApp);
});

// Comes last, once handlers and listeners are in place. An error that rejects start quits the
// application, while one that nobody catches is only logged by the listener above.
start().catch((error) => {
  console.error('App ready error:', error);
  quitApp();
});
