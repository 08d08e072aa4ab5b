/** The phone game that is running, as data: rooms above start it, play it and end it; any room may read it. */

/** What counted when a call was made. */
export interface CallNote {
  /** How many songs had been played. */
  songs: number;
  autoMarkOff: boolean;
  /** The winning pattern, as one text. */
  pattern: string;
}

export interface DigitalGame {
  /** That of its row in `digital_games`. */
  id: string;
  /** What players type, and the name of the game's socket namespace. */
  code: string;
  /** Whose cards are dealt. */
  playlistId: string;
  playlistName: string;
  /** Every song since the phone game began, in the order played; one played again stands in it again. */
  playedVideos: string[];
  /** The played songs that phones do not mark by themselves. */
  unmarkedVideos: string[];
  /** When a phone may first show each played song, in milliseconds since the epoch. */
  revealAt: Map<string, number>;
  /** Where players reach it, once they can. */
  tunnelUrl?: string;
  /** The relay ended the game without the host, who can only stop it now. */
  relayEnded?: boolean;
  /** A note for each waiting call, by its id. */
  calls: Map<string, CallNote>;
  /** Players whose calls wait for the next song. */
  lockedCallers: Set<string>;
  /** The protocol that each player's page last said it speaks, by the player's id. */
  pageProtocols: Map<string, number>;
  /** Numbers of cards that won a check, and are not dealt again in this game. */
  wonCards: Set<number>;
}

/** Null while no phone game runs. */
export let currentDigitalGame: DigitalGame | null = null;

/** Makes this the running phone game, in which nothing has happened yet. */
export const beginDigitalGame = (
  game: Pick<DigitalGame, 'id' | 'code' | 'playlistId' | 'playlistName'>,
): DigitalGame => {
  currentDigitalGame = {
    ...game,
    playedVideos: [],
    unmarkedVideos: [],
    revealAt: new Map(),
    calls: new Map(),
    lockedCallers: new Set(),
    pageProtocols: new Map(),
    wonCards: new Set(),
  };
  return currentDigitalGame;
};

export const forgetDigitalGame = () => {
  currentDigitalGame = null;
};
