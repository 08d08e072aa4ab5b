/**
 * The claim page of a night played on paper, put where players' phones reach it. It has the account's one game code, so a phone
 * game, which brings the claim page along, takes its place.
 */
import type { ClaimPageStarted } from '../../lib/common/claims/claim-page.ts';
import { errorMessage } from '../../lib/common/error-message.ts';
import { playerIdentityEnabled } from '../account/index.ts';
import { selectedTransport } from '../configuration/index.ts';
import { NoPhoneWay, phoneGameEnded, phoneGameHolds } from '../phone-game/index.ts';
import { songsAreShown } from '../play/index.ts';
import { push, showMessageBox } from '../shell/index.ts';
import { closeClaimScreen, gameBroadcastWindow, mainWindow } from '../windows/index.ts';
import { claimAddress, tellClaimAddress } from './address.ts';
import { showClaimScreen } from './claim-screen.ts';
import { openOnRelay } from './on-relay.ts';
import { openOnTunnel } from './on-tunnel.ts';
import { claimPage, setClaimPage, type Transport } from './open-page.ts';

const refusal = (error: string) => ({ success: false, error }) as const;

let stopping: Promise<unknown> = Promise.resolve();

const dropped = async (why: string) => {
  console.error('The relay ended the claim page without this app.');
  stopClaimPage();
  const window = mainWindow();
  if (!window) return;
  await showMessageBox(window, {
    type: 'warning',
    message: 'The claim page was disconnected',
    detail: `${why} Open the claim page again from Play Game to give players a new code.`,
    buttons: ['OK'],
  });
};

const open = async (): Promise<ClaimPageStarted> => {
  // Or giving back the last code would take this one's.
  await Promise.all([phoneGameEnded(), stopping]);
  if (!playerIdentityEnabled()) return refusal('Player Passes are turned off');
  const page = await (selectedTransport() === 'tunnel' ? openOnTunnel() : openOnRelay(dropped));
  setClaimPage(page);
  console.log('Player Pass claim page up:', page.url);
  tellClaimAddress();
  // Not waited for: the page works, whatever becomes of the screen.
  if (!songsAreShown()) {
    showClaimScreen().catch((error) => console.error('Claim screen error:', errorMessage(error)));
  }
  return { success: true, url: claimAddress()?.url ?? page.url };
};

const startNow = async (): Promise<ClaimPageStarted> => {
  push(mainWindow(), 'show-loading', { message: 'Fetching unique game code from server...' });
  try {
    return await open();
  } catch (error) {
    console.error('Claim page error:', errorMessage(error));
    const connectorFailure = error instanceof NoPhoneWay && error.connectorFailure;
    return { ...refusal(errorMessage(error)), ...(connectorFailure && { connectorFailure }) };
  } finally {
    push(mainWindow(), 'hide-loading');
  }
};

let starting: Promise<ClaimPageStarted> | null = null;

/** Opens the page and shows the room its code. Whoever asks while that goes on shares its outcome. */
export const startClaimPage = async (): Promise<ClaimPageStarted> => {
  if (phoneGameHolds()) {
    return refusal('A digital game is running — players already reach the claim page through it.');
  }
  const address = claimAddress();
  if (address) return { success: true, url: address.url };
  starting ??= startNow().finally(() => {
    starting = null;
  });
  return starting;
};

/**
 * Takes the page off every screen and gives its code back, unless a phone game on the same transport is about to replace it there.
 * Waits for a start that is under way, which would otherwise come up over that game. Never fails.
 */
export const stopClaimPage = async (takenOverBy?: Transport) => {
  await starting;
  const page = claimPage;
  if (page) {
    setClaimPage(null);
    push(gameBroadcastWindow(), 'hide-join-qr');
    tellClaimAddress();
    stopping = Promise.allSettled([closeClaimScreen(), page.close({ replaced: takenOverBy === page.transport })]);
  }
  await stopping;
};
