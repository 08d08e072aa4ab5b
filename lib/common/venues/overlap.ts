import { addDays, DAY_MINUTES, venueNightWindow } from './gig-date.ts';
import type { VenueNights } from './venue.ts';

const OPEN_START_DATE = '0000-01-01';
const OPEN_END_DATE = '9999-12-31';

const spanHasWeekday = (first: string, last: string, weekday: number): boolean => {
  if (first > last) return false;
  if (first === OPEN_START_DATE || last === OPEN_END_DATE) return true;
  const week = Array.from({ length: 7 }, (_, day) => addDays(first, day));
  return week.some((date) => date <= last && new Date(`${date}T00:00`).getDay() === weekday);
};

/** Whether two venues' weekly nights can ever fall at the same time. */
export const venueNightsOverlap = (a: VenueNights, b: VenueNights): boolean => {
  const nightOfA = venueNightWindow(a);
  const nightOfB = venueNightWindow(b);
  if (!nightOfA || !nightOfB) return false;

  // A night past midnight also meets the one of the day after, and the day before's may run into this one.
  return [-1, 0, 1].some((shift) => {
    if ((a.day_of_week + shift + 7) % 7 !== b.day_of_week) return false;
    const offset = shift * DAY_MINUTES;
    if (nightOfA.start >= nightOfB.end + offset || nightOfB.start + offset >= nightOfA.end) return false;
    // The dates of b's nights, each counted as the day of a's night that it meets.
    const firstOfB = b.start_date ? addDays(b.start_date, -shift) : OPEN_START_DATE;
    const lastOfB = b.end_date ? addDays(b.end_date, -shift) : OPEN_END_DATE;
    const first = [a.start_date || OPEN_START_DATE, firstOfB].sort()[1] as string;
    const last = [a.end_date || OPEN_END_DATE, lastOfB].sort()[0] as string;
    return spanHasWeekday(first, last, a.day_of_week);
  });
};
