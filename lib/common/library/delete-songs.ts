/** Why a song stays in the library. */
export interface DeleteBlock {
  canDelete: false;
  reason: 'in-playlist' | 'in-queue' | 'in-playlist-and-queue';
  /** The names of the playlists that hold it; a playlist without a name still holds it. */
  playlists: string[];
  /** It is in the queue of the loaded game. */
  inQueue: boolean;
}

export type DeleteAnswer = { success: true } | ({ success: false } & DeleteBlock);

interface Left {
  id: string;
  title: string;
  artist: string | null;
}
export type KeptSong = Left & Omit<DeleteBlock, 'canDelete'>;
export type FailedSong = Left & { reason: 'error'; error: string };

/** What became of a selection. */
export interface DeletedSongs {
  success: boolean;
  deleted: number;
  /** The songs still in the library. */
  blocked: (KeptSong | FailedSong)[];
  /** How many were gone already. */
  missing: number;
}
