import type { Relay } from './relay/index.ts';
import { Refusal, type Routes, text } from './routes.ts';

/** What the account server has to do with the game relay: it lets hosts in, and learns the codes of their games. */
export const relayRoutes = (relay: () => Promise<Relay>): Routes => ({
  'POST /relay/ticket': async ({ body, signedIn }) => {
    const { account, session } = signedIn();
    const { issueTicket, url } = await relay();
    return {
      ticket: issueTicket({ account: account.id, machine: session.deviceId || text(body.hostId) }),
      relayUrl: url,
    };
  },

  'POST /relay/game-codes': async ({ body, signedIn }) => {
    const { account } = signedIn();
    const game = (await relay()).readReceipt(body.receipt);
    if (game?.holder.account !== account.id) throw new Refusal(400, 'This receipt is not valid.');
    return { code: game.code };
  },
});
