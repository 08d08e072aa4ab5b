/** What the console gets to know of competitions and badges. */
import type { Canceled, Failed } from '../answers.ts';
import type { Badge } from './badge.ts';
import type { BonusNight, Competition, CompetitionRule } from './competition.ts';

export type Added = { success: true; id: string; error?: undefined } | Failed;
export type Changed = { success: true; error?: undefined } | Failed;

/** In the list. */
export interface CompetitionEntry extends Competition {
  /** Null when the venue was deleted, or there is none. */
  venue_name: string | null;
  multiplier_count: number;
}

export interface CompetitionRecord extends Competition {
  rules: CompetitionRule[];
  multipliers: BonusNight[];
}

/** A line of a table; the account server's has no Pass of this computer, and lets equals share a place. */
export interface TableRow {
  pass_id?: string;
  position: number;
  display_name: string;
  code: string | null;
  points: number;
  games_played: number;
  cards_played: number;
  wins: number;
}

export interface CompetitionStandings {
  competition?: Competition;
  standings: TableRow[];
}

/** The table over all computers of the business. */
export type OrgStandings =
  | { enabled: false; error?: undefined; standings?: undefined }
  | { enabled: true; error: string; standings?: undefined }
  | { enabled: true; error?: undefined; standings: TableRow[]; soloOperator?: true; unsynced?: boolean };

export type StandingsExported = { success: true; path: string; count: number } | Canceled | Failed;

export interface BadgeArt {
  icons: readonly string[];
  colours: readonly { name: string; hex: string }[];
}

/** In the list. */
export interface BadgeEntry extends Badge {
  /** Null when the venue or the competition was deleted, or there is none. */
  venue_name: string | null;
  competition_name: string | null;
  awarded_count: number;
}

/** What one player has to show. */
export interface PlayerBadges {
  /** The last one first. */
  earned: (Badge & { awarded_at: string })[];
  /** The places they hold at this moment, with the number that brought them there. */
  standings: (Badge & { position: number; value: number })[];
}
