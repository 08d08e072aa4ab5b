/*
 * Puts the claim pages of this computer behind a tunnel under a game code of the account. The
 * claim server's port comes first, then the code, then the tunnel, and the page returned knows how
 * to undo the last two. Failures to get a code or a connection become a NoPhoneWay in words for
 * the host.
 */
import { requireConfig } from '../configuration/index.ts';
import { type NoGameCode, NoPhoneWay, releaseGameCode, takeGameCode } from '../phone-game/index.ts';
import { openTunnel, TunnelError } from '../relay/index.ts';
import { push } from '../shell/index.ts';
import { mainWindow } from '../windows/index.ts';
import { claimServerPort } from './claim-server.ts';
import type { OpenPage } from './open-page.ts';

const noCode = ({ signedOut, message }: NoGameCode): never => {
  throw new NoPhoneWay(
    signedOut ? 'Your session has expired. Log in again and retry.' : `Could not get a code: ${message}`,
  );
};

/**
 * Errors of another kind pass through unchanged. Trouble with credentials or the program is not
 * marked as a connectorFailure; the other steps are.
 */
const notConnected = (error: unknown): never => {
  if (!(error instanceof TunnelError)) throw error;
  const { step, message } = error;
  if (step === 'credentials') throw new NoPhoneWay(`Could not open the connection: ${message}`);
  if (step === 'program') throw new NoPhoneWay(message);
  throw new NoPhoneWay(
    step === 'connection' ? `The secure connection did not come up (${message.toLowerCase()}).` : message,
    { connectorFailure: true },
  );
};

/** What was taken goes back when a step fails. */
export const openOnTunnel = async (tunnelOptions?: Parameters<typeof openTunnel>[1]): Promise<OpenPage> => {
  requireConfig(['SERVER_URL', 'DOMAIN'], 'Player Pass claim tunnel');
  const localPort = await claimServerPort();
  const code = await takeGameCode().catch(noCode);
  push(mainWindow(), 'show-loading', { message: 'Establishing secure connection. Please wait...' });
  try {
    const tunnel = await openTunnel({ profile: 'claim', code, localPort }, tunnelOptions).catch(notConnected);
    return {
      code,
      url: tunnel.url,
      transport: 'tunnel',
      // The tunnel is down before the code is given back, so the code is not released while its
      // address still leads here.
      close: async ({ replaced }) => {
        await tunnel.close();
        if (!replaced) await releaseGameCode();
      },
    };
  } catch (error) {
    await releaseGameCode();
    throw error;
  }
};
