/** What the windows that check cards tell the host's phones, and what becomes of their checks when they go. */
import type { RemoteCheckReport } from '../../lib/common/remote/check-report.ts';
import { onceATurn } from '../events.ts';
import type { PushTarget } from '../shell/index.ts';
import { bingoCallsWindow, mainWindow } from '../windows/index.ts';
import { applyRemoteCheck, pushRemoteBingo, remoteChecks } from './bingo.ts';
import { deliverHeldCheck, dropHeldCheck } from './held-check.ts';

let playGameListening = false;

/** Whether the Play Game screen is there for presses. */
export const remotePlayGameListening = (): boolean => playGameListening;

export const remotePlayGameOpened = () => {
  playGameListening = true;
};

export const remotePlayGameGone = () => {
  playGameListening = false;
  if (remoteChecks.paper) applyRemoteCheck('paper', { state: 'gone' });
};

/** The window says which kind of check it is. What a screen reports that has been left would stay on the phones. */
export const takeCheckReport = (window: PushTarget, report: RemoteCheckReport) => {
  if (window === bingoCallsWindow()) applyRemoteCheck('digital', report);
  else if (window === mainWindow() && playGameListening) applyRemoteCheck('paper', report);
};

/** On the next turn, when the window has its answer and with it the list. */
const deliverSoon = onceATurn(deliverHeldCheck);

export const followCallsWindow = (news: 'loading' | 'ready' | 'closed') => {
  if (news === 'ready') return deliverSoon();
  if (remoteChecks.digital) applyRemoteCheck('digital', { state: 'gone' });
  if (news === 'closed') dropHeldCheck();
  pushRemoteBingo();
};
