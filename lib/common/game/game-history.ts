import type { Failed } from '../answers.ts';

/** One game (round) as the history lists it: its row, and the names that its playlist and venue have now. */
export interface GameHistoryEntry {
  id: string;
  datetime: string;
  playlistId: string;
  players_digital: number | null;
  players_paper: number | null;
  /** The sum of the two. */
  players_total: number | null;
  venue_id: string | null;
  /** The venue's name when the game was recorded. */
  venue_name: string | null;
  playlistName: string;
  /** The venue's name now; once the venue is gone, the recorded one. */
  venueName: string | null;
  venueDeleted: 0 | 1;
}

/** What hangs off the games of a deletion: live records only, players as people. */
export interface GameDeletionCounts {
  success: true;
  attendance: number;
  wins: number;
  cardClaims: number;
  players: number;
  /** Whether the game in progress is among them; left out when no game was named. */
  includesCurrent?: boolean;
}

export type HistoryUpdateAnswer = { success: true; updated?: 0 } | Failed;
