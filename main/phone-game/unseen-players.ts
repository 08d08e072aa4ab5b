import { addCall } from '../../lib/common/phone-game/waiting-calls.ts';
import { push } from '../shell/index.ts';
import { bingoCallsWindow, mainWindow, requestsWindow } from '../windows/index.ts';
import { waitingCalls } from './calls.ts';
import { pendingPlayers } from './manage-players.ts';

/** How many players wait for the host in a window that the host has closed. */
export const unseenPlayers = (): number => {
  const asking = requestsWindow() ? [] : pendingPlayers();
  const calling = bingoCallsWindow() ? [] : waitingCalls().reduce(addCall, []);
  return asking.length + calling.length;
};

let told = 0;

export const tellUnseenPlayers = () => {
  const unseen = unseenPlayers();
  if (unseen !== told) push(mainWindow(), 'unseen-players-changed', unseen);
  told = unseen;
};
