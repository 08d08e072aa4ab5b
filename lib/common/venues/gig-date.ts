/**
 * Which night a moment belongs to. A night that runs past midnight keeps its tail: at half past twelve it is still the
 * evening before. The core works the date out once, when a record is written, and stores it; nothing works it out again.
 *
 * Dates are text ("YYYY-MM-DD") in local time and are compared as text. Moments are ISO-8601 text.
 */
import { DATE_KEY, type Venue, type VenueNights } from './venue.ts';

export const DAY_MINUTES = 24 * 60;

/** Minutes since midnight of "H:MM" or "HH:MM", or null. */
export const timeToMinutes = (time: string | null | undefined): number | null => {
  const [, hours, minutes] = /^(\d{1,2}):(\d{2})$/.exec(time?.trim() ?? '') ?? [];
  return hours && minutes && Number(hours) < 24 && Number(minutes) < 60 ? Number(hours) * 60 + Number(minutes) : null;
};

export const localDateKey = (moment: Date): string =>
  [
    String(moment.getFullYear()).padStart(4, '0'),
    String(moment.getMonth() + 1).padStart(2, '0'),
    String(moment.getDate()).padStart(2, '0'),
  ].join('-');

export const addDays = (date: string, days: number): string => {
  const [year = 0, month = 0, day = 0] = date.split('-').map(Number);
  return localDateKey(new Date(year, month - 1, day + days));
};

/**
 * A venue's night in minutes from the start of its own day; the end is past 1440 when it lies on the following day. Null
 * when the venue has no night: unreadable or equal times, or no such weekday.
 */
export const venueNightWindow = ({
  day_of_week,
  start_time,
  end_time,
}: VenueNights): { start: number; end: number } | null => {
  const start = timeToMinutes(start_time);
  const end = timeToMinutes(end_time);
  if (start === null || end === null || start === end) return null;
  if (!Number.isInteger(day_of_week) || day_of_week < 0 || day_of_week > 6) return null;
  return { start, end: end > start ? end : end + DAY_MINUTES };
};

/** The night of this venue that the moment falls into, or null when the venue is closed then. */
export const gigDateFor = (moment: string, venue: VenueNights | null | undefined): string | null => {
  const window = venue && venueNightWindow(venue);
  const time = new Date(moment);
  if (!window || Number.isNaN(time.getTime())) return null;
  const minutes = time.getHours() * 60 + time.getMinutes();
  if (time.getDay() === venue.day_of_week && minutes >= window.start && minutes < window.end) return localDateKey(time);
  const isDayAfter = (time.getDay() + 6) % 7 === venue.day_of_week;
  return isDayAfter && minutes + DAY_MINUTES < window.end ? addDays(localDateKey(time), -1) : null;
};

/**
 * The night to store on a record: outside the venue's hours, or without a venue, the calendar date, because a game that
 * started late still happened on some night. Null only for an unreadable moment.
 */
export const storedGigDate = (moment: string, venue?: VenueNights | null): string | null => {
  const time = new Date(moment);
  return gigDateFor(moment, venue) ?? (Number.isNaN(time.getTime()) ? null : localDateKey(time));
};

/**
 * Whether the venue ran on that date. A malformed bound admits no date: read as no bound, it would give this venue the
 * whole history of the one that followed it on the same night.
 */
export const isWithinVenueDates = (
  date: string,
  { start_date, end_date }: Pick<VenueNights, 'start_date' | 'end_date'>,
): boolean =>
  (!start_date || (DATE_KEY.test(start_date) && date >= start_date)) &&
  (!end_date || (DATE_KEY.test(end_date) && date <= end_date));

export const isWithinVenueSlot = (moment: string, venue: VenueNights): boolean => {
  const night = gigDateFor(moment, venue);
  return night !== null && isWithinVenueDates(night, venue);
};

/**
 * The venue a past game was played at, if exactly one claims its moment. Two venues may share a night, and a guess could
 * never be told from a fact afterwards.
 */
export const matchVenueForGame = <Candidate extends Venue>(moment: string, venues: readonly Candidate[] = []) => {
  const candidates = venues.filter((venue) => isWithinVenueSlot(moment, venue));
  return { match: candidates.length === 1 ? (candidates[0] as Candidate) : null, candidates };
};
