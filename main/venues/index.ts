/*
 * Connects the console's venue channels with the functions that do the work. Nothing is answered
 * before registerVenues has run.
 */
import type { Venue } from '../../lib/common/venues/venue.ts';
import { row } from '../database/index.ts';
import { handle } from '../shell/index.ts';
import { pushBroadcast } from './push-broadcast.ts';
import { addVenue, deleteVenue, listVenues, updateVenue } from './venues.ts';

export { type VenueSnapshot, venueSnapshot } from './snapshot.ts';
export { listVenues, orFailed } from './venues.ts';

export const registerVenues = () => {
  handle('get-venues', listVenues);
  // Read without orFailed, so an error of the database is not turned into an answer here.
  handle('get-venue', (_caller, id) => row<Venue>('SELECT * FROM venues WHERE id = ?', id));
  handle('add-venue', (_caller, venue) => addVenue(venue));
  handle('update-venue', (_caller, venue) => updateVenue(venue));
  handle('delete-venue', (_caller, id) => deleteVenue(id));
  handle('pass-push-broadcast', (_caller, notification) => pushBroadcast(notification));
};
