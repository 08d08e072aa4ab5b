/** Where the host runs a regular gig: one night a week, in the local time of the host's computer. */
export interface VenueFields {
  name: string;
  /** 0 is Sunday. */
  day_of_week: number;
  /** "HH:MM". An end before the start lies on the following day. */
  start_time: string;
  end_time: string;
  /** The first and the last night, "YYYY-MM-DD"; null while that side is open. */
  start_date: string | null;
  end_date: string | null;
}

export interface Venue extends VenueFields {
  id: string;
  /** What players type; never changes. */
  code: string | null;
}

/** A venue as a form or a file gives it. */
export type VenueInput = { readonly [Field in keyof VenueFields]?: unknown };

/** What tells which night of a venue a moment belongs to. */
export type VenueNights = Omit<VenueFields, 'name'>;

const CLOCK = /^([01]\d|2[0-3]):[0-5]\d$/;

/** A date as text, which sorts in the order of time. */
export const DATE_KEY = /^\d{4}-\d{2}-\d{2}$/;

/** A whole number, or text that reads as one. */
const wholeNumber = (value: unknown): number =>
  typeof value === 'number' || (typeof value === 'string' && value.trim()) ? Number(value) : Number.NaN;

const isRealDate = (date: string): boolean => {
  const moment = new Date(`${date}T00:00:00Z`);
  return !Number.isNaN(moment.getTime()) && moment.toISOString().startsWith(date);
};

const optionalDate = (date: unknown, label: string): string | null => {
  if (date === null || date === undefined || date === '') return null;
  if (typeof date !== 'string' || !DATE_KEY.test(date)) throw new Error(`Venue ${label} must be YYYY-MM-DD`);
  if (!isRealDate(date)) throw new Error(`Venue ${label} is not a real date`);
  return date;
};

/** A venue from a page or a file as it may be stored; otherwise an error with a sentence for the host. */
export const validateVenue = (given: VenueInput): VenueFields => {
  const name = typeof given.name === 'string' ? given.name.trim() : '';
  if (!name) throw new Error('Venue name is required');
  const day_of_week = wholeNumber(given.day_of_week);
  if (!Number.isInteger(day_of_week) || day_of_week < 0 || day_of_week > 6) {
    throw new Error('Venue day must be 0-6 (Sunday-Saturday)');
  }
  const { start_time, end_time } = given;
  if (
    typeof start_time !== 'string' ||
    typeof end_time !== 'string' ||
    !CLOCK.test(start_time) ||
    !CLOCK.test(end_time)
  ) {
    throw new Error('Venue times must be HH:MM');
  }
  if (start_time === end_time) throw new Error('Venue start and end times must differ');
  const start_date = optionalDate(given.start_date, 'start date');
  const end_date = optionalDate(given.end_date, 'end date');
  if (start_date && end_date && end_date < start_date)
    throw new Error('Venue end date cannot be before its start date');
  return { name, day_of_week, start_time, end_time, start_date, end_date };
};
