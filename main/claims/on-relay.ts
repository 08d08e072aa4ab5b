import { errorMessage } from '../../lib/common/error-message.ts';
import { releaseGameCode } from '../phone-game/index.ts';
import { openClaimPageOnRelay } from '../relay/index.ts';
import type { OpenPage } from './open-page.ts';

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
      await end();
      await releaseGameCode();
    },
  };
};
