import type { PlayedSong, QueuedSong } from '../../../../lib/common/game/songs.ts';

/** What the Play Game screen shows of a game. */
export interface PlaybackSnapshot {
  readonly isGameStarted: boolean;
  readonly isPlaying: boolean;
  /** A song plays, or will by itself. */
  readonly playsOn: boolean;
  /** The song gets quieter, and then the next one comes. */
  readonly isFading: boolean;
  /** The press without which the game does not go on. */
  readonly waitsFor: 'play' | 'next' | null;
  readonly queue: readonly QueuedSong[];
  /** The newest first. */
  readonly played: readonly PlayedSong[];
  readonly currentSong: string | null;
  readonly nextSong: string | null;
  readonly durationDisplay: string;
  readonly playlistName: string | null;
  readonly gameHistoryId: string | null;
  /** A picture to lay over the video. */
  readonly overlayImageUrl: string | null;
  readonly clipBadge: string | null;
  /** Why nothing plays although a game runs. */
  readonly problem: PlaybackProblem | null;
  /** What keeps played songs from being stored; null when all are. */
  readonly whyNotStored: string | null;
}

/** A song whose turn it was, and why it can't be played now. */
export interface PlaybackProblem {
  readonly song: string;
  readonly reason: string;
}
