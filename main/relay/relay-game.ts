import type { PhoneNamespace } from '../../lib/common/relay/phones.ts';

/** A phone game on the relay, open from the moment it is had. */
export interface RelayGame {
  /** By which players find it, and the relay keeps it apart from others at the same address. */
  readonly code: string;
  /** Where players go, without a "/" at the end. Links there need the code: see `withRelayCode`. */
  readonly url: string;
  readonly phones: PhoneNamespace;
  /**
   * Tells every phone that the game is over. True once they were told; false at once when the relay cannot be reached, which
   * is then tried on for half a minute. Never fails, and a second call changes nothing.
   */
  end(): Promise<boolean>;
}

/** What the relay tells the owner of a game. */
export interface RelayGameOwner {
  /**
   * The relay has ended the game without this computer. Phones know that it is over, the host is told by the relay's own
   * message: refuse all but Stop, and offer the code nowhere any more.
   */
  ended(): void;
  /** Phones are shown other pictures from now on. They learn of it by `settings`. */
  picturesChanged(): void;
}

/**
 * Opens a phone game on the relay and keeps it there. Fails with an error in the host's words, to stand behind "Could not
 * start the digital game: ".
 */
export const startRelayGame = async (_owner: RelayGameOwner): Promise<RelayGame> => {
  throw new Error('Games through the game relay are not in this version yet.');
};

/** The link as players need it: on the relay all games share one address, so it has to name the game. */
export const withRelayCode = (url: string): string => url;
