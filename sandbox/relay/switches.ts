/** What tests and the curious can make the relay do. */
export interface Switches {
  /** The hosts' network: connections of theirs break at once while it is cut, and stand but carry nothing while it is silent. */
  hosts: 'well' | 'cut' | 'silent';
  /** Refuses every new game with this code, such as "too-many-games". */
  refuseOpen: string | null;
  /** Refuses to give a host its game back: "failed" asks it to try again, anything else says that the game is gone. */
  refuseReclaim: string | null;
  /** Refuses new phones with this code, such as "full". */
  refusePhones: string | null;
}

export const noSwitches = (): Switches => ({
  hosts: 'well',
  refuseOpen: null,
  refuseReclaim: null,
  refusePhones: null,
});
