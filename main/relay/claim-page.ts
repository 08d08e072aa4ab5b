import { requireClaimServer } from './claim-requests.ts';
import { connect, follow } from './connect.ts';
import { notifyRelayHostStatus } from './host-status.ts';
import { setOpenClaimPage } from './live-game.ts';

/** The claim page of a night played on paper: on the relay a game without phones, there for their requests alone. */
export interface ClaimPageOnRelay {
  readonly code: string;
  /** Where players go, without a "/" at the end. Links there need the code. */
  readonly url: string;
  /** True once the relay has ended it; false when it was over before, or the relay cannot be reached. Never fails. */
  end(): Promise<boolean>;
  /** Leaves it to the phone game that replaces it there. */
  leave(): void;
}

/** `dropped` is told why when the relay has ended the page by itself. Fails with an error in the host's words. */
export const openClaimPageOnRelay = async (dropped: (why: string) => unknown): Promise<ClaimPageOnRelay> => {
  await requireClaimServer();
  const page = await connect({ passesEnabled: true });
  const { code, url, host, over } = page;
  setOpenClaimPage(page);
  follow(page, dropped);
  const forget = () => {
    over.abort();
    setOpenClaimPage(null);
    // It may have been away, and no sign of that is to stay behind.
    notifyRelayHostStatus();
  };
  return {
    code,
    url,
    end: () => {
      forget();
      return host.end();
    },
    leave: () => {
      forget();
      host.close();
    },
  };
};
