/** What the room sees beside the songs. */
import { errorMessage } from '../../../../lib/common/error-message.ts';
import { toast } from '../../../ui/index.ts';
import { playEngine } from '../play-engine.ts';
import { playStore } from '../play-store.ts';
import { offerToMoveConsole, withdrawOffer } from './move-offers.ts';

/**
 * The state changes only after the window has started, and the engine shows the round after that.
 * A failure in closing the broadcast window or in starting leaves the window marked as closed.
 */
export const openGameWindow = async () => {
  if (playStore.getState().gameWindowOpen) return;
  await offerToMoveConsole();
  try {
    await coreAPI.digital.closeBroadcastWindow();
    await coreAPI.game.startWindow();
    playStore.setState({ gameWindowOpen: true, playedListShown: false });
    playEngine.showInRoom();
  } catch (error) {
    toast({ title: 'Could not open the Game Window', description: errorMessage(error), variant: 'destructive' });
  }
};

export const closeGameWindow = async () => {
  await coreAPI.game.stopWindow();
  // The listener for closed windows may run this as well; a second run sets the same values.
  gameWindowClosed();
};

/** A window that opens later shows neither a code nor the played songs. */
export const gameWindowClosed = () => {
  playStore.setState({ gameWindowOpen: false, projectorQr: null, playedListShown: false });
  withdrawOffer();
};

export const showPlayedList = (playedListShown: boolean) => {
  playStore.setState({ playedListShown });
  coreAPI.game.sendToWindow('toggle-played-songs', playedListShown);
};

const QR_TOGGLES = {
  join: (show: boolean) => coreAPI.digital.toggleJoinQrOverlay(show),
  claim: (show: boolean) => coreAPI.players.toggleClaimQrOverlay(show),
};

/** Puts one code on the Game Window in place of the other, or takes it off. */
export const showQr = async (wanted: 'join' | 'claim' | null) => {
  const { projectorQr } = playStore.getState();
  if (wanted === projectorQr) return;
  // The old code goes off before the new one comes on. From "join" to "claim" the store passes
  // through null, and stays there if "claim" fails.
  if (projectorQr) await QR_TOGGLES[projectorQr](false);
  playStore.setState({ projectorQr: null });
  if (!wanted) return;
  // A rejected call takes the same shape as a refusal, so one test covers both.
  const { error } = await QR_TOGGLES[wanted](true).catch((failure) => ({ error: errorMessage(failure) }));
  if (error) toast({ title: 'Could not show the code', description: error, variant: 'destructive' });
  else playStore.setState({ projectorQr: wanted });
};
