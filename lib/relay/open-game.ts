import { isSafeAddress } from '../http/safe-address.ts';
import type { GameMeta, PictureSlot, RelayHost, RelayHostOptions } from '../vendor/relay-host/index.ts';

/** What lets a host connect to the relay once, and where that is. */
export interface RelayTicket {
  ticket: string;
  relayUrl: string;
}

/** The account server's answer is of no use, for reasons that are not the host's. */
export class RelayDetailsError extends Error {}

/** Pictures that phones are not shown. */
export interface PictureReport {
  kind: 'refused' | 'not-sent';
  slots: PictureSlot[];
}

export interface OpenRelayGame {
  requestTicket: () => Promise<Partial<RelayTicket>>;
  meta: GameMeta;
  onHttp: RelayHostOptions['onHttp'];
  onPictures?: (report: PictureReport) => void;
}

export interface OpenedRelayGame {
  host: RelayHost;
  code: string;
  /** Proves the code to the account server, for five minutes. */
  receipt: string;
  /** Where players go, without a "/" at the end. */
  url: string;
}

/** Tickets are presented at this address and players are sent there, so it has to be a safe one whoever names it. */
const relayAddress = (relayUrl: string): string => {
  const url = relayUrl.replace(/\/+$/, '');
  if (!isSafeAddress(url)) {
    throw new RelayDetailsError('The server returned a relay address this app will not use.');
  }
  return url;
};

export const openRelayGame = async (options: OpenRelayGame): Promise<OpenedRelayGame> => {
  const { requestTicket, meta, onHttp, onPictures } = options;
  const { ticket, relayUrl } = await requestTicket();
  if (!ticket || !relayUrl) throw new RelayDetailsError('The server did not return relay details.');
  const url = relayAddress(relayUrl);
  let first: string | undefined = ticket;
  const getTicket = async () => {
    const fresh = first ?? (await requestTicket()).ticket;
    first = undefined;
    return fresh;
  };
  // Loaded for the first game: no start of the application waits for its Socket.IO client.
  const { createRelayHost } = await import('../vendor/relay-host/index.ts');
  const host = createRelayHost({ url, getTicket, onHttp });
  const report = (pictures: PictureReport) => {
    try {
      onPictures?.(pictures);
    } catch (error) {
      // A picture never stands in the way of a game.
      console.error('A report on pictures failed:', error);
    }
  };
  // A logo can be refused before the open is answered.
  host.on('picture-refused', ({ slot }) => report({ kind: 'refused', slots: [slot] }));
  host.on('pictures-not-sent', ({ slots }) => report({ kind: 'not-sent', slots }));
  return { host, url, ...(await host.open(meta)) };
};
