/** A song that would complete a card's pattern, as it reads in the library now. */
export interface NeededSong {
  id: string;
  title: string;
  artist: string;
}

interface CardOfPlayer {
  cardNumber: number;
  /** "A player" when nobody gave one. */
  name: string;
}

interface ClaimedCard extends CardOfPlayer {
  /** The player took the card only after the round's first song. */
  late: boolean;
}

/** Which cards have won or lack one square. For the host alone: no phone and no Game Window ever gets it. */
export interface BingoIndicatorSummary {
  /** Cards on phones; the state is also their order. */
  phones: {
    bingo: (CardOfPlayer & { state: 'not-called' | 'called' | 'confirmed' })[];
    oneToGo: (CardOfPlayer & { needs: NeededSong[] })[];
  };
  /** Printed cards whose number a player has typed; the state is also their order. */
  claimed: {
    bingo: (ClaimedCard & { state: 'not-checked' | 'confirmed' })[];
    oneToGo: (ClaimedCard & { needs: NeededSong[] })[];
  };
  /** Every other printed card, which may lie in a drawer; null when paper is not counted. */
  possible: { bingo: { cardNumber: number; confirmed: boolean }[]; oneToGoCount: number } | null;
  anyBingo: boolean;
  /** The host has switched paper off. */
  paperHidden: boolean;
}
