/** The pages on which players get a Pass and claim their cards: their server, and the way to it. */
import { selectedTransport } from '../configuration/index.ts';
import { on, onceATurn } from '../events.ts';
import { gameSetupError } from '../game/index.ts';
import { type OpenWay, openSelectedWay } from '../phone-game/index.ts';
import { handle } from '../shell/index.ts';
import { closeClaimScreen } from '../windows/index.ts';
import { claimAddress, tellClaimAddress } from './address.ts';
import { startClaimPage, stopClaimPage } from './claim-page.ts';
import { hideClaimQr, showClaimScreen, toggleClaimQr } from './claim-screen.ts';
import { claimServerFollowsSwitch, closeClaimServer } from './claim-server.ts';
import { gameServerRoutes } from './routes.ts';

export { claimServerFollowsSwitch, claimServerPort } from './claim-server.ts';

const DONE = { success: true } as const;

/** How phones reach a game that starts. It brings the claim pages along, and one that is up makes way for it. */
export const openPhoneWay: OpenWay = async (codeTaken) => {
  await stopClaimPage(selectedTransport());
  return openSelectedWay(codeTaken, gameServerRoutes());
};

/** At quit. */
export const closeClaims = async () => {
  await stopClaimPage();
  closeClaimServer();
};

const onceSetUp = <Answer>(open: () => Promise<Answer>) => {
  const problem = gameSetupError();
  return problem ? ({ success: false, error: problem } as const) : open();
};

const followSwitch = async (enabled: boolean) => {
  if (!enabled) {
    hideClaimQr();
    stopClaimPage();
  }
  await claimServerFollowsSwitch();
  tellClaimAddress();
};

export const registerClaims = () => {
  handle('get-claim-url', () => claimAddress()?.url ?? null);
  handle('start-claim-tunnel', () => onceSetUp(startClaimPage));
  handle('stop-claim-tunnel', async () => {
    await stopClaimPage();
    return DONE;
  });
  handle('toggle-claim-qr-overlay', (_caller, show) => toggleClaimQr(show));
  handle('open-claim-broadcast-window', () => onceSetUp(showClaimScreen));
  handle('close-claim-broadcast-window', async () => {
    await closeClaimScreen();
    return DONE;
  });

  on('player-passes-switched', followSwitch);
  on('game-stopped', () => stopClaimPage());
  // A phone game that begins or ends moves the claim page with it.
  on('round-changed', onceATurn(tellClaimAddress));
};
