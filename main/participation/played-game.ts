import { storedGigDate } from '../../lib/common/venues/gig-date.ts';
import { currentOrgId } from '../account/index.ts';
import type { VenueSnapshot } from '../venues/index.ts';

/** The game that a record belongs to, with what the record copies of it. The room of games makes it. */
export interface PlayedGame {
  /** Without a game every record stands for itself. */
  id: string | null;
  /** When it began. All of its records belong to that night, also those made after midnight. */
  datetime?: string;
  /** A record of the running game has its own moment; one that is added to the history has the game's. */
  isRunning?: boolean;
  venue: VenueSnapshot;
  /** How many cards a player had whom nobody counted. */
  defaultCards: number;
}

/** What every new record says of its game and its moment. */
export const stampOf = ({ id, datetime, isRunning, venue }: PlayedGame) => {
  const now = new Date().toISOString();
  return {
    game_history_id: id,
    datetime: isRunning ? now : (datetime ?? now),
    venue_id: venue.id,
    venue_name: venue.name,
    gig_date: storedGigDate(datetime ?? now, venue.venue),
    org_id: currentOrgId(),
    created_at: now,
  };
};
