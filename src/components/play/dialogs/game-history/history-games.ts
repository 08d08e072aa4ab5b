import { counted } from '../../../../../lib/common/counted.ts';
import type { GameDeletionCounts, GameHistoryEntry } from '../../../../../lib/common/game/game-history.ts';
import { isWithinVenueSlot } from '../../../../../lib/common/venues/gig-date.ts';
import type { Venue } from '../../../../../lib/common/venues/venue.ts';
import { venueEnded, venueLabel } from '../../../../../lib/common/venues/venue-texts.ts';
import type { Option } from '../../../../ui/index.ts';

/** Games of the time before games knew their venue belong to every venue whose night they fall into. */
export const gamesAt = (venue: Venue | undefined, games: readonly GameHistoryEntry[]) =>
  venue
    ? games.filter(({ venue_id, datetime }) => (venue_id ? venue_id === venue.id : isWithinVenueSlot(datetime, venue)))
    : games;

export const venueMatchedByTime = ({ datetime }: GameHistoryEntry, venues: readonly Venue[]) =>
  venues.find((venue) => isWithinVenueSlot(datetime, venue));

/** The venues to choose from, those that ended apart from the others once there are any. */
export const venueOptions = (venues: readonly Venue[], locale: string): Option[] => {
  const ended = new Set(venues.filter((venue) => venueEnded(venue)));
  const option = (venue: Venue) => ({
    value: venue.id,
    label: venueLabel(venue, venues, locale),
    ...(ended.size > 0 && { group: ended.has(venue) ? 'Past' : 'Current' }),
  });
  const current = venues.filter((venue) => !ended.has(venue));
  return [{ value: '', label: 'All venues' }, ...[...current, ...ended].map(option)];
};

/** The player records that go with the games, a line each. */
export const lostRecords = ({ attendance, wins, cardClaims, players }: GameDeletionCounts): string[] => [
  ...(attendance
    ? [`${counted(attendance, 'attendance record')}${players ? ` for ${counted(players, 'player')}` : ''}`]
    : []),
  ...(wins ? [counted(wins, 'win')] : []),
  ...(cardClaims ? [counted(cardClaims, 'paper card claim')] : []),
];
