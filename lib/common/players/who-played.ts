import type { Failed } from '../answers.ts';

/** More cards than a room has, and the most that the account server takes for one player. */
export const MAX_CARDS = 1000;

/** A player as the host ticks them off for one game. */
export interface CheckOffPlayer {
  id: string;
  code: string;
  displayName: string;
  attending: boolean;
  cardsPlayed: number | null;
  /** Their cards were dealt to a phone: they are not among those who play on paper. */
  onPhone: boolean;
  /** When they last played at this game's venue, other than in this game. */
  lastSeenAtVenue: string | null;
}

export interface CheckOffGame {
  id: string;
  datetime: string;
  venueName: string | null;
  playlistName: string | null;
  /** How many played on paper, with or without a Pass. */
  playersPaper: number;
}

export type CheckOff =
  | {
      success: true;
      game: CheckOffGame;
      /** How many cards a player is taken to have whom nobody counted. */
      defaultCards: number;
      players: CheckOffPlayer[];
      error?: undefined;
    }
  | Failed;

/** Everybody who played a game; whoever is missing did not. */
export interface CheckOffSave {
  gameHistoryId: string;
  entries: readonly { passId: string; cardsPlayed: number }[];
}

export type CheckOffSaved =
  { success: true; attending: number; added: number; updated: number; removed: number; error?: undefined } | Failed;
