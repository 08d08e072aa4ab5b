import type { Failed } from '../answers.ts';
import type { VenueAdded, VenueBackfill, VenueChanged } from '../venues/answers.ts';
import type { Venue, VenueInput } from '../venues/venue.ts';
import { as, request } from './define.ts';

/** Venues, and stamping venues onto past games. */
export const venues = {
  list: request('get-venues', as<() => Venue[]>()),
  add: request('add-venue', as<(venue: VenueInput) => VenueAdded>()),
  update: request('update-venue', as<(venue: VenueInput & { id: string }) => VenueChanged>()),
  delete: request('delete-venue', as<(id: string) => VenueChanged>()),
  backfillHistory: request(
    'backfill-history-venues',
    as<(options?: { preview?: boolean }) => VenueBackfill | Failed>(),
  ),
};
