/** The phone game that is running, as data: rooms above start it, play it and end it; any room may read it. */

import type { Failed } from '../../lib/common/answers.ts';
import type { PlayRecord } from '../../lib/phone-game/played-songs.ts';

export interface DigitalGame extends Required<PlayRecord> {
  /** That of its row in `digital_games`. */
  id: string;
  /** What players type, and the name of the game's socket namespace. */
  code: string;
  /** Whose cards are dealt. */
  playlistId: string;
  playlistName: string;
  /** The relay ended the game without the host, who can only stop it now. */
  relayEnded?: boolean;
  /** Players' phones say that somebody called, until the host's Clear & Close. */
  alertOnPhones: boolean;
  /** What each player's last call was refused by. While that is so, the next one could only be refused as well. */
  refusedBy: Map<string, string>;
  /** Numbers of cards that won a check, and are not dealt again in this game. */
  wonCards: Set<number>;
  /** Each card and pattern that a check found to win, by `winKey`: its player has had the prize. */
  confirmedWins: Set<string>;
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
    alertOnPhones: false,
    refusedBy: new Map(),
    wonCards: new Set(),
    confirmedWins: new Set(),
  };
  return currentDigitalGame;
};

export const forgetDigitalGame = () => {
  currentDigitalGame = null;
};

/** A running phone game would lose its players in the middle of the night. */
export const phoneGameRefusal = (next = 'import'): Failed | undefined =>
  currentDigitalGame ? { success: false, error: `A phone game is running. Stop it first, then ${next}.` } : undefined;
