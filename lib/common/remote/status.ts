/** What the host's phone shows of the song that plays; the console sends it every second, and whenever play changes. */
export interface RemoteStatus {
  isPlaying: boolean;
  isGameStarted: boolean;
  /** Empty for none, as is the next song. */
  currentSong: string;
  nextSong: string;
  /** How long the song has played: "1:05". */
  durationDisplay: string;
  playlistName: string | null;
  queueCount: number;
  playedCount: number;
}
