/** How the way to players' phones is doing, for the host's windows. */

/** Pictures that phones are not shown, in the host's words: "logo", "background picture", "card panel picture". */
export interface PictureProblem {
  /** The game service would not keep these. */
  refused: string[];
  /** The connection could not carry these. */
  notSent: string[];
  /** They are being sent again, as the host asked. */
  trying: boolean;
}

export interface RelayHostStatus {
  /** This computer has lost its connection to players' phones. */
  offline: boolean;
  /** The relay gave the phone game up: all that is left is to stop it. */
  ended: boolean;
  pictureProblem: PictureProblem | null;
}

/** Refuses whatever the host does with a game that the relay has ended, but for stopping it. */
export const RELAY_ENDED_MESSAGE =
  'The digital game was disconnected. Stop the game, then start the digital game again.';
