import { timeToMinutes } from '../../../lib/common/venues/gig-date.ts';
import type { Venue, VenueFields } from '../../../lib/common/venues/venue.ts';

/** A venue in the editor. It has no fields for times and dates: those of an edited venue ride along. */
export interface VenueDraft extends VenueFields {
  id: string | null;
}

export const newVenue: VenueDraft = {
  id: null,
  name: '',
  day_of_week: 5,
  start_time: '00:00',
  end_time: '23:59',
  start_date: null,
  end_date: null,
};

export const draftOf = ({ code, ...venue }: Venue): VenueDraft => venue;

/** Why the venue cannot be saved. All but the name can only be wrong with a venue that an older version or an import left so. */
export const draftFault = ({ name, start_time, end_time, start_date, end_date }: VenueDraft): string | null => {
  const start = timeToMinutes(start_time);
  const end = timeToMinutes(end_time);
  if (!name.trim()) return 'Venue name is required';
  if (start === null || end === null) return 'Start and end times are required';
  if (start === end) return 'Start and end times must differ';
  if (start_date && end_date && end_date < start_date) return 'End date cannot be before the start date';
  return null;
};
