/** Letting players' phones in: to a digital game, or to the page where they claim. */
import { errorMessage } from '../../../../lib/common/error-message.ts';
import { toast } from '../../../ui/index.ts';
import { handOffPhoneLogo } from '../../themes/pictures/phone-logo.ts';
import { playEngine } from '../play-engine.ts';
import { playStore } from '../play-store.ts';
import { showQr } from './game-window.ts';

const setupProblem = (): string | null => {
  const { selectedPlaylistId, venues, selectedVenueId } = playStore.getState();
  if (!selectedPlaylistId) return 'Load a playlist first';
  return venues.length > 0 && !selectedVenueId ? 'Select the venue first' : null;
};

/** What is missing before phones can reach the game; null while one is live, which can always be shown again. */
export const phoneGameProblem = () => (playStore.getState().digitalActive ? null : setupProblem());

interface Refusal {
  readonly error: string;
  /** The host can mend it, and needs the time to read how. */
  readonly connectorFailure?: boolean | undefined;
}

const sayRefused = (title: string, { error, connectorFailure }: Refusal) => {
  if (connectorFailure) playStore.setState({ tunnelFailure: error });
  else toast({ title, description: error, variant: 'destructive' });
};

/** Phones get the host's logo with the game, unless it takes too long to make it small. */
const LOGO_WAIT_MS = 2500;

const wait = (milliseconds: number) => new Promise((resolve) => setTimeout(resolve, milliseconds));

const failed = (error: unknown): Refusal => ({ error: errorMessage(error) });

/** The room watches the songs of a round that has begun: the core leaves them their screen, and the code belongs beside them. */
const songsAreShown = () => playStore.getState().gameWindowOpen && playEngine.played.length > 0;

export const startDigitalGame = async () => {
  const problem = phoneGameProblem();
  if (problem) return toast({ title: problem, description: 'Both are needed before players can join.' });
  if (!playStore.getState().digitalActive) await Promise.race([handOffPhoneLogo(), wait(LOGO_WAIT_MS)]);
  const answer = await coreAPI.digital.start(playStore.getState().selectedPlaylistId || null).catch(failed);
  if ('code' in answer === false) return sayRefused('Digital game error', answer);
  if (answer.duplicate) return;
  if (!answer.alreadyRunning) toast({ title: `Digital game started — code ${answer.code}` });
  if (answer.alreadyRunning || songsAreShown()) await showQr('join');
};

export const openJoinRequests = async () => {
  const { digitalActive } = playStore.getState();
  if (!digitalActive) return;
  const answer = await coreAPI.digital.openRequestsWindow().catch((error) => ({
    error: errorMessage(error) || 'Could not open the window',
  }));
  if (!answer.error) return;
  if ('success' in answer) playStore.setState({ digitalActive: false });
  toast({ title: 'Join Requests', description: answer.error, variant: 'destructive' });
};

/** Answers whether it is open. */
export const openClaimPage = async (): Promise<boolean> => {
  const problem = setupProblem();
  if (problem) {
    toast({ title: problem, description: 'Both are needed before players can claim.' });
    return false;
  }
  const answer = await coreAPI.players.startClaimTunnel().catch(failed);
  if (answer.error) sayRefused('Could not open the claim page', answer);
  return !answer.error;
};

/** Puts the code on the Game Window, or takes it off. In the middle of a round nothing else opens the claim page that it leads to. */
export const displayQr = async (wanted: 'join' | 'claim' | null) => {
  const { claimUrl, gameWindowOpen } = playStore.getState();
  const leadsNowhere = wanted === 'claim' && gameWindowOpen && !claimUrl;
  if (!leadsNowhere || (await openClaimPage())) await showQr(wanted);
};
