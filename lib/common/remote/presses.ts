/** What the console and the host's phone remote tell each other, by way of the core. */

/** What the phone shows of the song that plays. */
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

/** A press on the phone that the Play Game screen carries out. */
export type RemotePress =
  | { action: 'playpause' | 'pause' | 'next' | 'fadetonext' | 'checkbingo' | 'stop-sound' }
  | { action: 'check-card'; cardNumber: number }
  | { action: 'end-check'; fullHouse: boolean }
  | { action: 'play-sound'; soundId: string };
