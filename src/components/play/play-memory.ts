/** What the Play Game screen remembers while the host is on other screens. A reload of the page forgets it. */
export const playMemory = {
  /** A venue was settled on; it is kept unless another venue's night is on. */
  venueChosenOnce: false,
  /** Counts the choices of a venue: one that was overtaken while it read the settings is dropped. */
  venueChoiceSeq: 0,
  /** The checklist's steps that the host ticked, by id. */
  savedManualTicks: {} as Readonly<Record<string, boolean>>,
  /** The host was asked about a queue left from before, or has loaded a playlist. */
  queueChoiceMade: false,
};
