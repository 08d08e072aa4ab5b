/** A playlist with the state of its deck, as the Cards screen lists it. */
export interface PlaylistWithCards {
  id: string;
  name: string;
  playlistUpdated: string | null;
  cardsUpdated: number;
  grid_size: number | null;
  has_free_space: number | null;
  cardCount: number;
  songsEditedSinceCards: number;
}

export interface DeckRequest {
  playlistId: string;
  /** 3, 4 or 5; 4 when there is none. */
  gridSize?: number;
  hasFreeSpace?: boolean;
}

/** A failure without a message is the host's own cancel. */
export type DeckAnswer = { success: true } | { success: false; message?: string };

/** A card as it is stored. */
export interface StoredCard {
  id: string;
  playlistId: string;
  cardNumber: number;
  /** A `CardGrid` as JSON. */
  grid: string;
}
