/*
 * Opens a way for phones to a game served from this computer. It takes a game code, starts the
 * local server under that code, then connects a tunnel to the server's port, so the steps cannot
 * change places. Whatever a step takes goes on a disposal stack, which gives it back in reverse
 * when a later step fails. On success the stack passes to the returned way, and its close empties
 * it.
 */
import { join } from 'node:path';
import { setTimeout as delay } from 'node:timers/promises';
import { errorMessage } from '../../lib/common/error-message.ts';
import { GAME_OVER_EVENT } from '../../lib/common/relay/phones.ts';
import type { Responder } from '../../lib/http/responder.ts';
import { requireConfig } from '../configuration/index.ts';
import { openTunnel, phoneLogo, TunnelError } from '../relay/index.ts';
import { applicationFolder } from '../shell/index.ts';
import { type NoGameCode, releaseGameCode, takeGameCode } from './game-code.ts';
import { type GameServer, startGameServer } from './game-server.ts';
import { NoPhoneWay, type PhoneWay } from './way.ts';

const GAME_PORT = 3001;

/** Time for the last message to leave before the server closes; less when the host is waiting to go on. */
const FAREWELL_MS = 2000;
const SHORT_FAREWELL_MS = 1000;

const SESSION_ENDED =
  'Your session is locked or expired. On macOS, allow Keychain access when prompted (choose "Always Allow"), then log in again and retry.';

/**
 * Returns never, so the awaited catch in openOnTunnel still yields the plain code.
 */
const noCode = ({ signedOut, message }: NoGameCode): never => {
  throw new NoPhoneWay(signedOut ? SESSION_ENDED : `Failed to generate unique code (main backend): ${message}`);
};

const serve = async (code: string, port: number, routes?: readonly Responder[]): Promise<GameServer> => {
  const pages = join(applicationFolder, 'dist', 'public');
  try {
    return await startGameServer({ code, port, pages, logo: phoneLogo(), routes });
  } catch (error) {
    // Only a port already in use gives the host something to do; other errors pass on unchanged.
    if ((error as NodeJS.ErrnoException).code !== 'EADDRINUSE') throw error;
    throw new NoPhoneWay(
      `Another program on this computer uses port ${port}, which players' phones need. Close that program, then start the digital game again.`,
    );
  }
};

/** What the host is told by the step in which the tunnel failed. */
const TOLD = {
  credentials: 'Failed to obtain tunnel credentials: ',
  program: '',
  client: 'Failed to start FRPC connector: ',
  connection: 'Failed to establish secure connection: ',
} as const;

const notConnected = (error: unknown): never => {
  // An error of another kind is no tunnel step, so TOLD has no words for it and it goes on as it
  // is.
  if (!(error instanceof TunnelError)) throw error;
  console.error('Tunnel error:', errorMessage(error));
  const connectorFailure = error.step === 'client' || error.step === 'connection';
  throw new NoPhoneWay(TOLD[error.step] + error.message, { connectorFailure });
};

/** Serves the game from this computer and lets phones reach it through the tunnel. What was taken goes back when a step fails. */
export const openOnTunnel = async (
  codeTaken: () => void,
  {
    port = GAME_PORT,
    routes,
    ...tunnelOptions
  }: {
    port?: number;
    /** What rooms above answer on the game's server. */
    routes?: readonly Responder[];
    program?: () => Promise<string>;
  } = {},
): Promise<PhoneWay> => {
  requireConfig(['SERVER_URL'], 'Digital game code generation');
  // Disposes on every exit from the function, a throw included. If the tunnel fails, the server
  // closes first and the code is released after it.
  await using taken = new AsyncDisposableStack();
  const code = await takeGameCode().catch(noCode);
  taken.defer(releaseGameCode);
  codeTaken();
  const server = await serve(code, port, routes);
  taken.defer(server.close);
  const tunnel = await openTunnel({ profile: 'game', code, localPort: server.port }, tunnelOptions).catch(notConnected);
  taken.defer(tunnel.close);

  // Moving empties the first stack, so returning disposes nothing. From here on only close gives
  // back the tunnel, the server and the code, in that order.
  const open = taken.move();
  let over = false;
  const sayGameOver = async (farewell: number) => {
    if (over) return;
    // Set before the wait, so a second call sends nothing and adds no delay: close after
    // sendGameOver goes straight to disposal.
    over = true;
    console.log('Sending game over');
    server.phones.emit(GAME_OVER_EVENT.event, ...GAME_OVER_EVENT.args);
    await delay(farewell);
  };
  return {
    code,
    url: tunnel.url,
    phones: server.phones,
    onRelay: false,
    sendGameOver: () => sayGameOver(FAREWELL_MS),
    close: async () => {
      await sayGameOver(SHORT_FAREWELL_MS);
      await open.disposeAsync();
    },
  };
};
