import type { HostEvents } from '../../lib/common/phone-game/protocol.ts';
import type { PhoneNamespace } from '../../lib/common/relay/phones.ts';

/** A way for phones to a game: the relay, or a tunnel to this computer. It is open, and has the game's code. */
export interface PhoneWay {
  readonly code: string;
  /** Where players go, without a "/" at the end. */
  readonly url: string;
  readonly phones: PhoneNamespace<HostEvents>;
  readonly onRelay: boolean;
  /** Tells every phone that the game is over; done once it has left, or cannot. */
  sendGameOver(): Promise<unknown>;
  /** Ends the game for phones that were not told yet, and gives back the code and all else that was taken. Never fails. */
  close(): Promise<unknown>;
}

/** Opens a way. `codeTaken` is called once it has the code and only the connection is missing. */
export type OpenWay = (codeTaken: () => void) => Promise<PhoneWay>;

/** Why no way could be opened, as the host is to read it. */
export class NoPhoneWay extends Error {
  /** The tunnel client failed, for which the host can usually do something. */
  readonly connectorFailure: boolean;

  constructor(message: string, { connectorFailure = false } = {}) {
    super(message);
    this.connectorFailure = connectorFailure;
  }
}
