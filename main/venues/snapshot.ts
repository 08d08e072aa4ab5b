import type { Venue } from '../../lib/common/venues/venue.ts';
import { row } from '../database/index.ts';

/** A venue as records copy it: renaming or deleting it later leaves them as they were written. */
export interface VenueSnapshot {
  id: string | null;
  code: string | null;
  name: string | null;
  /** Its hours decide which night a moment belongs to. */
  venue: Venue | null;
}

export const venueSnapshot = (id: string | null | undefined): VenueSnapshot => {
  const venue = (id && row<Venue>('SELECT * FROM venues WHERE id = ?', id)) || null;
  return { id: id || null, code: venue?.code ?? null, name: venue?.name ?? null, venue };
};
