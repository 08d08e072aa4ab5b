const empty = (player: HTMLVideoElement) => {
  player.pause();
  player.removeAttribute('src');
  player.load();
};

/**
 * Two players in one place that take turns: the first one plays, and behind it the other has the next song ready at its start.
 * So the next song sounds at once, however long its file takes to load.
 */
export const twoPlayers = (place: HTMLElement) => {
  const playing = () => place.firstElementChild as HTMLVideoElement;
  const waiting = () => place.lastElementChild as HTMLVideoElement;
  let ready: string | null = null;

  const prepare = (address: string) => {
    // A file that could not be read may be there by now.
    if (address === ready && !waiting().error) return;
    ready = address;
    waiting().src = address;
  };

  return {
    playing,
    prepare,
    /** Puts the song at this address in the place of the one that plays. */
    change: (address: string) => {
      prepare(address);
      ready = null;
      const last = playing();
      empty(last);
      place.append(last);
    },
    empty: () => {
      ready = null;
      empty(playing());
      empty(waiting());
    },
  };
};

export type TwoPlayers = ReturnType<typeof twoPlayers>;
