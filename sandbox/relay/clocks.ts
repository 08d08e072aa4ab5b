const MINUTE = 60_000;

/** How long the relay waits for what, in milliseconds. Tests make them short. */
export const CLOCKS = {
  ticketLife: MINUTE,
  receiptLife: 5 * MINUTE,
  /** A host that says nothing for this long is taken for gone. */
  hostSilence: 15_000,
  /** The same while one of its pictures is on the way. */
  pictureSilence: MINUTE,
  /** A game without its host waits for it this long. */
  hold: 5 * MINUTE,
  longestGame: 12 * 60 * MINUTE,
  /** For the host's answer to a phone's web request. */
  answer: 10_000,
};

export type Clocks = typeof CLOCKS;
