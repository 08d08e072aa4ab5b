/** A song still to play, as it stood when the queue was filled. */
export interface QueuedSong {
  /** The queue's own; it changes whenever the queue is written anew. */
  id: string;
  videoId: string;
  title: string;
  artist: string;
  /** Where in the file the song starts, in seconds. */
  startTime: number;
  fullVideoPath: string;
}

/** A song that the room has heard in this round; one that was played twice is listed twice. */
export interface PlayedSong {
  id: string;
  videoId: string;
  title: string;
  artist: string;
  startTime: number;
}

/** The song that begins to play. */
export interface SongToRecord {
  videoId: string;
  title?: string | null;
  artist?: string | null;
  startTime?: number | null;
}
