import { setTimeout as delay } from 'node:timers/promises';
import { errorMessage } from '../../lib/common/error-message.ts';
import { releaseGameCode } from '../phone-game/index.ts';
import { openClaimPageOnRelay } from '../relay/index.ts';
import type { OpenPage } from './open-page.ts';

/** How long Stop waits for the relay, which is tried on by itself. */
const ENDED_WITHIN_MS = 1500;

export const openOnRelay = async (dropped: (why: string) => unknown): Promise<OpenPage> => {
  const { code, url, end, leave } = await openClaimPageOnRelay(dropped).catch((error) => {
    throw new Error(`Could not open the claim page: ${errorMessage(error)}`);
  });
  return {
    code,
    url,
    transport: 'relay',
    close: async ({ replaced }) => {
      if (replaced) return leave();
      // One that somebody else has ended may have made room for another computer's game, whose code is the account's now.
      if (await Promise.race([end(), delay(ENDED_WITHIN_MS, false)])) await releaseGameCode();
    },
  };
};
