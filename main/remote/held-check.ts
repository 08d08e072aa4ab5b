/** A Check of a phone call that was pressed before the Bingo Calls window had its list. It waits for the window, and not for long. */
import type { RemoteCallsCommand } from '../../lib/common/remote/commands.ts';
import { anyCheck } from '../../lib/remote/remote-bingo.ts';
import { HELD_MAX_AGE_MS, NOTICE } from '../../lib/remote/remote-commands.ts';
import { push } from '../shell/index.ts';
import { bingoCallsWindow, bingoCallsWindowLoaded } from '../windows/index.ts';
import { dispatchRemoteCheck, refusePress, remoteChecks } from './bingo.ts';
import { remoteNotice } from './phones.ts';

export type CallCheck = Extract<RemoteCallsCommand, { action: 'check-call' }>;

const REMOTE_HELD_TOO_SLOW = 'The laptop took too long to open the Bingo Calls window. Tap Check again.';

let held: { command: CallCheck; since: number; timer: NodeJS.Timeout } | null = null;

/** The timer stands still while the laptop sleeps, the clock does not. */
export const heldCheckWaits = (): boolean => held !== null && Date.now() - held.since <= HELD_MAX_AGE_MS;

export const dropHeldCheck = () => {
  clearTimeout(held?.timer);
  held = null;
};

export const holdCheck = (command: CallCheck) => {
  dropHeldCheck();
  const tooSlow = () => {
    held = null;
    remoteNotice(REMOTE_HELD_TOO_SLOW);
  };
  held = { command, since: Date.now(), timer: setTimeout(tooSlow, HELD_MAX_AGE_MS).unref() };
};

export const sendCallCheck = (command: CallCheck) => {
  dispatchRemoteCheck('digital', { playerName: command.call.playerName });
  push(bingoCallsWindow(), 'remote-calls-command', command);
};

/** Once the window has its list. Meanwhile the host may have started a check on the laptop. */
export const deliverHeldCheck = () => {
  if (!held || !bingoCallsWindowLoaded()) return;
  const { command } = held;
  const inTime = heldCheckWaits();
  dropHeldCheck();
  if (!inTime) remoteNotice(REMOTE_HELD_TOO_SLOW);
  else if (anyCheck(remoteChecks)) refusePress(NOTICE.checkShowing);
  else sendCallCheck(command);
};
