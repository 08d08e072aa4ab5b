import { Refusal } from '../lib/http/refusal.ts';
import { randomCode } from '../lib/players/short-code.ts';
import type { Relay } from './relay/index.ts';
import { type Routes, text } from './routes.ts';

/** What the account server has to do with phone games: it lets hosts connect, and knows the one game code of each account. */
export const gameRoutes = (relay: () => Promise<Relay>): Routes => {
  const codes = new Map<string, string>();

  return {
    'POST /relay/ticket': async ({ body, signedIn }) => {
      const { account, session } = signedIn();
      const { issueTicket, url } = await relay();
      const ticket = issueTicket({ account: account.id, machine: session.deviceId || text(body.hostId) });
      return { ticket, relayUrl: url };
    },

    'POST /relay/game-codes': async ({ body, signedIn }) => {
      const { account } = signedIn();
      const game = (await relay()).readReceipt(body.receipt);
      if (game?.holder.account !== account.id) throw new Refusal(400, 'This receipt is not valid.');
      codes.set(account.id, game.code);
      return { code: game.code };
    },

    'POST /game-codes': ({ signedIn }) => {
      const code = randomCode(4);
      codes.set(signedIn().account.id, code);
      return { code };
    },

    'DELETE /game-codes/current': ({ signedIn }) => ({ released: codes.delete(signedIn().account.id) }),

    /** Of a tunnel that leads nowhere. */
    'POST /tunnel-credentials': ({ signedIn }) => {
      signedIn();
      return { serverAddr: '127.0.0.1', serverPort: 7000, token: 'sandbox' };
    },
  };
};
