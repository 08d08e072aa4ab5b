/** A named set of songs that a game plays and from which a deck of cards is dealt. */
export interface Playlist {
  id: string;
  name: string;
  createdAt: string | null;
  updatedAt: string | null;
  /** 1 while the deck holds the songs the playlist holds. */
  cardsUpdated: number;
  isRandomized: number;
  batchSize: number | null;
  digital_game_code: string | null;
  /** 1 for the playlist of Demo Night. */
  is_demo: number;
  grid_size: number | null;
  has_free_space: number | null;
  cardsGeneratedAt: string | null;
  staleWarningDismissedAt: string | null;
  pdfExportedAt: string | null;
}

/** A playlist as the lists show it. */
export interface PlaylistRow extends Playlist {
  songCount: number;
  /** 0 for a playlist that never had a deck. */
  cardCount: number;
  /** 1 when a song's wording changed after the deck was made, last exported or last judged fine. */
  songsEditedSinceCards: number;
}

export interface PlaylistSong {
  id: string;
  playlistId: string;
  videoId: string;
  /** Where in its file the song starts, in seconds. */
  startTime: number | null;
}

/** The songs stand in the order of the last save. */
export type PlaylistWithSongs = Playlist & { videos: PlaylistSong[] };

/** What the playlist editor's window is opened with. */
export interface PlaylistEditorData {
  isEdit: boolean;
  /** Null for a new playlist. */
  playlist: PlaylistWithSongs | null;
}

export interface ChosenSong {
  videoId: string;
  startTime?: number;
}

export interface PlaylistWording {
  name: string;
  isRandomized?: number | boolean | null;
}

/** A playlist as the editor saves it, whole. */
export interface PlaylistSave extends PlaylistWording {
  isEdit: boolean;
  /** Ignored for a new playlist. */
  id: string | null;
  digitalGameCode?: string | null;
  videos: readonly ChosenSong[];
}

export type PlaylistSaved = { success: true; playlistId: string } | { success: false; message?: string };

export type PlaylistCopied = { success: true } | { success: false; message: string };

/** What goes with a playlist, or why it stays. */
export type PlaylistDeletion =
  | {
      success: true;
      cards?: number;
      games?: number;
      attendance?: number;
      wins?: number;
      cardClaims?: number;
      players?: number;
      includesCurrent?: boolean;
    }
  | { success: false; message: string };
