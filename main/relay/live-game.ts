import type { OpenedRelayGame } from '../../lib/relay/open-game.ts';

/** What the relay tells the owner of a game. */
export interface RelayGameOwner {
  /**
   * The relay has ended the game without this computer. Phones know that it is over, the host is told by the relay's own
   * message: refuse all but Stop, and offer the code nowhere any more.
   */
  ended(): void;
  /** Phones are shown another look or other pictures from now on. They learn of it by `settings`. */
  themeChanged(): void;
}

/** Something of ours that phones reach through the relay. */
export interface OnRelay extends OpenedRelayGame {
  /** Aborted once it has ended, by whomever. */
  readonly over: AbortController;
  /** Its connection is down. */
  offline: boolean;
}

export interface OpenGame extends OnRelay {
  readonly owner: RelayGameOwner;
  /** The relay ended it without this computer, and the host has not stopped it yet. */
  ended: boolean;
}

/** The phone game on the relay, from its opening until its owner ends it. */
export let openGame: OpenGame | null = null;

export const setOpenGame = (game: OpenGame | null) => {
  openGame = game;
};

/** The same, while phones still play it. */
export const liveRelayGame = (): OpenGame | null => (openGame?.ended ? null : openGame);

/** The claim page of a night played on paper, which is there only while no phone game is. */
export let openClaimPage: OnRelay | null = null;

export const setOpenClaimPage = (page: OnRelay | null) => {
  openClaimPage = page;
};
