/** Opens something of ours on the relay and follows how it fares there. */
import { errorMessage } from '../../lib/common/error-message.ts';
import { openRelayGame, type PictureReport, RelayDetailsError } from '../../lib/relay/open-game.ts';
import type { GameGone, GameMeta } from '../../lib/vendor/relay-host/index.ts';
import { requireConfig } from '../configuration/index.ts';
import { claimRequestFromRelay } from './claim-requests.ts';
import { keepRelayCodeRecorded } from './game-code.ts';
import { notifyRelayHostStatus } from './host-status.ts';
import type { OnRelay } from './live-game.ts';
import { RELAY_UNAVAILABLE_MESSAGE, requestRelayTicket } from './ticket.ts';

/** Fails with an error in the host's words. */
export const connect = async (meta: GameMeta, onPictures?: (report: PictureReport) => void): Promise<OnRelay> => {
  requireConfig(['SERVER_URL'], 'The game relay');
  try {
    const opened = await openRelayGame({
      requestTicket: requestRelayTicket,
      meta,
      onHttp: claimRequestFromRelay,
      onPictures,
    });
    return { ...opened, over: new AbortController(), offline: false };
  } catch (error) {
    if (!(error instanceof RelayDetailsError)) throw error;
    console.error('Relay details unusable:', error.message);
    throw new Error(RELAY_UNAVAILABLE_MESSAGE);
  }
};

const whyDropped = (reason: string | undefined): string => {
  if (reason === 'superseded' || reason === 'replaced') {
    return 'Another copy of Tavelo Bingo signed in to this account opened a game, which ended this one.';
  }
  if (reason === 'ttl') return 'It had been open for longer than a game is allowed to run.';
  return 'This computer lost contact with the game service for too long.';
};

/**
 * Keeps the host and the account server informed until it is over. `dropped` is called, with the reason for the host to read, when
 * the relay ends it without this computer.
 */
export const follow = (connection: OnRelay, dropped: (why: string) => unknown) => {
  const { host, receipt, over } = connection;
  const isOffline = (offline: boolean) => () => {
    connection.offline = offline;
    if (!over.signal.aborted) notifyRelayHostStatus();
  };
  const gone = async ({ reason }: GameGone) => {
    if (over.signal.aborted) return;
    over.abort();
    try {
      await dropped(whyDropped(reason));
    } catch (error) {
      console.error('Relay game drop error:', errorMessage(error));
    }
  };
  host.on('offline', isOffline(true)).on('online', isOffline(false)).on('lost', gone).on('ended', gone);
  keepRelayCodeRecorded(receipt, over.signal).catch((error) =>
    console.error('Relay game code error:', errorMessage(error)),
  );
};
