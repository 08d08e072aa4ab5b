/** The remote from Start Remote to Stop Remote: each run has a PIN, a page and passes of its own. */
import { randomInt, randomUUID } from 'node:crypto';
import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { errorMessage } from '../../lib/common/error-message.ts';
import { takeTurns } from '../../lib/common/take-turns.ts';
import { getLocalIP } from '../../lib/remote/local-address.ts';
import { applicationFolder, push, showMessageBox } from '../shell/index.ts';
import { mainWindow } from '../windows/index.ts';
import { forgetRemoteBingo } from './bingo.ts';
import { remotePinGuard, sendRemotePinFailures, welcomePhone } from './connection.ts';
import { dropHeldCheck } from './held-check.ts';
import { setRemoteIo } from './phones.ts';
import { openRemoteServer } from './server.ts';

/** The port that the address on the laptop names. */
export const REMOTE_PORT = 4000;

interface Run {
  readonly pin: string;
  readonly port: number;
  readonly close: () => Promise<void>;
}

let run: Run | null = null;

/** A start and a stop in quick succession wait for each other. */
const inTurn = takeTurns();

const readPage = async (session: string) => {
  const read = (file: string) => readFile(join(applicationFolder, 'dist', 'remote-page', file), 'utf8');
  const [page, script] = await Promise.all([read('remote.html'), read('remote.js')]);
  return { page: page.replace('__SERVER_SESSION__', session), script };
};

/** How the host's phone gets in. The laptop may have joined another network since the remote began. */
const tellConsole = async ({ pin, port }: Run) => {
  const url = `http://${await getLocalIP()}:${port}`;
  push(mainWindow(), 'remote-info', { url, pin });
  return url;
};

/** For a console that was not there when the remote began. */
export const tellConsoleAgain = () =>
  inTurn(async () => {
    if (!run) return;
    await tellConsole(run);
    sendRemotePinFailures();
  });

const tellWhyNot = (port: number, error: unknown) => {
  const taken = (error as NodeJS.ErrnoException).code === 'EADDRINUSE';
  console.error('Mobile remote: could not start:', errorMessage(error));
  const window = mainWindow();
  if (!window) return;
  showMessageBox(window, {
    type: 'error',
    message: 'The remote could not start',
    detail: taken
      ? `Another program on this computer uses port ${port}, which the remote needs. Close that program, then start the remote again.`
      : errorMessage(error),
    buttons: ['OK'],
  });
};

export const startRemoteControlServer = (wantedPort: number) =>
  inTurn(async () => {
    if (run) {
      console.log('Remote server already running');
      return;
    }
    const pin = String(randomInt(1000, 10_000));
    const session = randomUUID();
    remotePinGuard.reset();
    sendRemotePinFailures();
    try {
      const { io, port, close } = await openRemoteServer(wantedPort, await readPage(session));
      io.on('connection', (phone) => welcomePhone(phone, { pin, session }));
      setRemoteIo(io);
      run = { pin, port, close };
      console.log('Bingo Remote Control ready', await tellConsole(run));
    } catch (error) {
      // The host reads it while the next start may already be under way.
      tellWhyNot(wantedPort, error);
    }
  });

export const stopRemoteControlServer = () =>
  inTurn(async () => {
    await run?.close();
    run = null;
    setRemoteIo(null);
    forgetRemoteBingo();
    dropHeldCheck();
    push(mainWindow(), 'remote-stopped');
  });
