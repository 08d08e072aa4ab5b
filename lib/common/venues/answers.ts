import type { Failed } from '../answers.ts';

export type VenueAdded = { success: true; id: string; code: string } | Failed;
export type VenueChanged = { success: true; error?: undefined } | Failed;

/** What giving old games a venue does, or would do. */
export interface VenueBackfill {
  success: true;
  preview: boolean;
  /** The venues that got games, most games first. */
  byVenue: { name: string; count: number }[];
  matched: number;
  /** Games that several venues claim; they are left alone. */
  ambiguous: { id: string; datetime: string; venues: string[] }[];
  unmatched: number;
  total: number;
}
