/**
 * Answers the claim pages on this computer alone: phones come through a tunnel or the relay. It listens exactly while Player
 * Passes are on.
 */
import type { Server } from 'node:http';
import { errorMessage } from '../../lib/common/error-message.ts';
import { createWebServer, listen } from '../../lib/http/server.ts';
import { playerIdentityEnabled } from '../account/index.ts';
import { setClaimServer } from '../relay/index.ts';
import { push } from '../shell/index.ts';
import { mainWindow } from '../windows/index.ts';
import { claimServerRoutes } from './routes.ts';

const HOST = '127.0.0.1';
/** One for the whole computer: two copies of the application must not answer for each other. Only tests name another. */
const CLAIM_PORT = 4001;

let open: { server: Server; port: number } | null = null;

const start = async () => {
  const server = createWebServer(...claimServerRoutes());
  try {
    const port = await listen(server, Number(process.env.TAVELO_BINGO_CLAIM_PORT ?? CLAIM_PORT), HOST);
    server.on('error', (error) => console.error('Claim server error:', error.message));
    open = { server, port };
    console.log(`Player Pass claim server listening on ${HOST}:${port}`);
    setClaimServer(`http://${HOST}:${port}`);
  } catch (error) {
    console.error('Claim server error:', errorMessage(error));
    push(mainWindow(), 'claim-server-info', { url: null, error: errorMessage(error) });
  }
};

export const closeClaimServer = () => {
  open?.server.close().closeAllConnections();
  open = null;
  setClaimServer(null);
};

const followSwitch = async () => {
  const wanted = playerIdentityEnabled();
  if (wanted && !open) await start();
  else if (!wanted && open) closeClaimServer();
};

let turn: Promise<void> = Promise.resolve();

/** Starts or stops the server as the switch asks for, once whatever was asked before is done. */
export const claimServerFollowsSwitch = (): Promise<void> => {
  turn = turn.then(followSwitch, followSwitch);
  return turn;
};

/** The port on which the claim pages are answered. Fails, in words for the host, when they cannot be. */
export const claimServerPort = async (): Promise<number> => {
  // Its port may have become free since the last time.
  await claimServerFollowsSwitch();
  if (open) return open.port;
  throw new Error(
    'Player Passes could not start because another copy of Tavelo Bingo is open on this computer. Close the other copy, or turn Player Passes off, then try again.',
  );
};
