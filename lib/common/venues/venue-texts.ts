/** Venues as the console lists them. */
import { isWithinVenueSlot, localDateKey } from './gig-date.ts';
import type { Venue, VenueNights } from './venue.ts';

const DEFAULT_LOCALE = 'en-AU';

export const WEEKDAY_NAMES = ['Sunday', 'Monday', 'Tuesday', 'Wednesday', 'Thursday', 'Friday', 'Saturday'] as const;

/** The full name of a weekday; 0 is Sunday. */
export const weekdayName = (day: number, locale = DEFAULT_LOCALE): string => {
  try {
    // 7 January 2024 was a Sunday.
    return new Intl.DateTimeFormat(locale, { weekday: 'long' }).format(new Date(2024, 0, 7 + day));
  } catch {
    return WEEKDAY_NAMES[day] ?? '';
  }
};

const dateText = (date: string, locale: string): string => {
  try {
    const options = { day: 'numeric', month: 'short', year: 'numeric' } as const;
    return new Intl.DateTimeFormat(locale, options).format(new Date(`${date}T00:00`));
  } catch {
    return date;
  }
};

/** When the venue ran; the empty text when neither end is known. */
export const venueDateRangeText = (
  { start_date, end_date }: Pick<VenueNights, 'start_date' | 'end_date'>,
  locale = DEFAULT_LOCALE,
): string => {
  if (start_date && end_date) return `${dateText(start_date, locale)} – ${dateText(end_date, locale)}`;
  if (start_date) return `from ${dateText(start_date, locale)}`;
  return end_date ? `until ${dateText(end_date, locale)}` : '';
};

/** A venue's name, with its dates when another venue of the list has the same one. */
export const venueLabel = (venue: Venue, venues: readonly Venue[], locale = DEFAULT_LOCALE): string => {
  const shared = venues.some(({ id, name }) => id !== venue.id && name === venue.name);
  return [venue.name, shared && venueDateRangeText(venue, locale)].filter(Boolean).join(' — ');
};

/** Whether the venue's last night is over; one that runs past midnight ends on the following day. */
export const venueEnded = (venue: VenueNights, now = new Date()): boolean =>
  !!venue.end_date && !isWithinVenueSlot(now.toISOString(), venue) && localDateKey(now) > venue.end_date;
