/** The host's phone steers the night: it presses the buttons of the laptop's windows, and shows what they show. */
import { on } from '../events.ts';
import { listen } from '../shell/index.ts';
import { mainWindow } from '../windows/index.ts';
import { pushRemoteBingo } from './bingo.ts';
import { showNothingPlays, showRemoteStatus } from './phones.ts';
import { followCallsWindow, remotePlayGameGone, remotePlayGameOpened, takeCheckReport } from './reports.ts';
import { REMOTE_PORT, startRemoteControlServer, stopRemoteControlServer, tellConsoleAgain } from './run.ts';

export const registerRemote = (port = REMOTE_PORT) => {
  // The port is fixed at registration; a test passes one of its own.
  listen('start-remote-control', () => startRemoteControlServer(port));
  listen('stop-remote-control', stopRemoteControlServer);
  listen('update-remote-status', (_caller, status) => showRemoteStatus(status));
  listen('remote-check-state', ({ window }, report) => takeCheckReport(window, report));
  // Other windows are ignored. When the screen goes, a paper check goes with it; when it comes,
  // the flag is set first and the console then hears the address and PIN again, if a remote is
  // running.
  listen('remote-play-game', ({ window }, listening) => {
    if (window !== mainWindow()) return;
    if (!listening) return remotePlayGameGone();
    remotePlayGameOpened();
    return tellConsoleAgain();
  });

  on('round-changed', pushRemoteBingo);
  on('sounds-changed', pushRemoteBingo);
  on('calls-window-changed', followCallsWindow);
  // Two listeners for one event: this one ends the paper check, the next one sets the phones'
  // status to nothing playing.
  on('console-page-gone', remotePlayGameGone);
  on('console-page-gone', showNothingPlays);
};
