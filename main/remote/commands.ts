/** Hands a press on the host's phone to the window that carries it out. */

import { errorMessage } from '../../lib/common/error-message.ts';
import type { RemoteCommand, RemotePress } from '../../lib/common/remote/commands.ts';
import { anyCheck, shownCheck } from '../../lib/remote/remote-bingo.ts';
import { planRemoteCommand, type RemoteFacts } from '../../lib/remote/remote-commands.ts';
import { row } from '../database/index.ts';
import { clearBingoCalls, waitingCalls } from '../phone-game/index.ts';
import { push } from '../shell/index.ts';
import {
  bingoCallsWindow,
  bingoCallsWindowLoaded,
  closeBingoCallsWindow,
  mainWindow,
  openBingoCallsWindow,
} from '../windows/index.ts';
import { applyRemoteCheck, dispatchRemoteCheck, pushRemoteBingo, refusePress, remoteChecks } from './bingo.ts';
import { heldCheckWaits, holdCheck, sendCallCheck } from './held-check.ts';
import { remotePlayGameListening } from './reports.ts';

/**
 * Loaded is asked first, since a loaded window would also pass the second test; 'loading' thus
 * means a window that is there but not yet loaded.
 */
const callsWindowState = () => {
  if (bingoCallsWindowLoaded()) return 'ready';
  return bingoCallsWindow() ? 'loading' : 'none';
};

/**
 * Read afresh for each command. Nothing is awaited between this reading and the end of
 * runRemoteCommand, so the plan is carried out on the state it was made from.
 */
const readFacts = (): RemoteFacts => ({
  shown: shownCheck(remoteChecks),
  anyCheck: anyCheck(remoteChecks),
  callsWindow: callsWindowState(),
  playGame: remotePlayGameListening(),
  heldWaiting: heldCheckWaits(),
  digitalBusy: !!remoteChecks.digital?.busy,
});

/** The call goes along: a window that has only just opened may not have listed it yet. */
const callCheck = (callId: string) => {
  // Undefined when the call has left the list; runRemoteCommand then refuses the press. The player
  // comes from the laptop's list, not from the phone.
  const call = waitingCalls().find((waiting) => waiting.callId === callId);
  return call && ({ action: 'check-call', callId, playerId: call.playerId, call } as const);
};

/**
 * Not awaited, so the failure must be caught here: the try around runRemoteCommand sees nothing
 * that rejects later. The held check then runs out by its timer, which tells the phones.
 */
const openCallsWindow = () =>
  openBingoCallsWindow().catch((error) =>
    console.error('Mobile remote: the Bingo Calls window did not open:', errorMessage(error)),
  );

const pressOnConsole = (press: RemotePress) => {
  if (press.action === 'play-sound' && !row('SELECT 1 FROM sound_effects WHERE id = ?', press.soundId)) {
    return refusePress('That sound is no longer in the sound bar.');
  }
  if (press.action === 'check-card') dispatchRemoteCheck('paper', { cardNumber: press.cardNumber });
  push(mainWindow(), 'remote-command', press);
};

export const runRemoteCommand = (command: RemoteCommand) => {
  const plan = planRemoteCommand(command, readFacts());
  switch (plan.do) {
    case 'notice':
      return refusePress(plan.message);
    case 'resync':
      return pushRemoteBingo();
    case 'clear-check':
      return applyRemoteCheck(plan.kind, { state: 'gone' });
    case 'clear-calls':
      clearBingoCalls();
      // It may be on its way to the screen.
      closeBingoCallsWindow();
      return pushRemoteBingo();
  }
  // Any plan but 'send' holds the check, and a newer one replaces the one held. It is held before
  // the window opens, so that deliverHeldCheck finds it once the window is ready.
  if (command.action === 'check-call') {
    const check = callCheck(command.callId);
    if (!check) return refusePress('That call is no longer waiting.');
    if (plan.do === 'send') return sendCallCheck(check);
    holdCheck(check);
    if (plan.open) openCallsWindow();
    return;
  }
  // An end-check follows the plan: to 'calls' it goes to the Bingo Calls window, otherwise it
  // falls through to the console.
  const toCalls = plan.do === 'send' && plan.to === 'calls';
  if (command.action === 'clear-calls' || (command.action === 'end-check' && toCalls)) {
    return push(bingoCallsWindow(), 'remote-calls-command', command);
  }
  pressOnConsole(command);
};
