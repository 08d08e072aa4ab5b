/*
 * Covers what a venue may be stored as, when it has ended, how it is labelled and whether two
 * venues' nights collide. Every test spreads one undated Friday venue into new objects and leaves
 * the original alone, so no test depends on another.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { venueNightsOverlap } from './overlap.ts';
import { type Venue, validateVenue } from './venue.ts';
import { venueDateRangeText, venueEnded, venueLabel, weekdayName } from './venue-texts.ts';

// Local midnight here is still the day before in UTC, which brings out any mix-up of the two.
process.env.TZ = 'Australia/Sydney';

const friday: Venue = {
  id: 'crown',
  name: 'The Crown',
  code: 'CRWN0001',
  day_of_week: 5,
  start_time: '21:00',
  end_time: '01:00',
  start_date: null,
  end_date: null,
};

// The accepted form has no id or code, a trimmed name, a number for the weekday and null for an
// empty date.
test('a venue is stored in one form or refused with a sentence', () => {
  const { id: _id, code: _code, ...fields } = friday;
  assert.deepEqual(validateVenue({ ...friday, name: ' The Crown ', day_of_week: '5', start_date: '' }), fields);

  // Each case spoils one rule of a valid venue. Empty text and null matter among the weekdays
  // because `Number` turns both into 0, which would pass as Sunday.
  const refusals: [Record<string, unknown>, string][] = [
    [{ name: '  ' }, 'Venue name is required'],
    [{ name: 7 }, 'Venue name is required'],
    ...[7, -1, 2.5, '', null, 'Friday'].map((day_of_week): [Record<string, unknown>, string] => [
      { day_of_week },
      'Venue day must be 0-6 (Sunday-Saturday)',
    ]),
    [{ start_time: '9:30' }, 'Venue times must be HH:MM'],
    [{ end_time: '24:00' }, 'Venue times must be HH:MM'],
    [{ end_time: '21:00' }, 'Venue start and end times must differ'],
    [{ start_date: '2025-1-5' }, 'Venue start date must be YYYY-MM-DD'],
    [{ start_date: '2025-02-30' }, 'Venue start date is not a real date'],
    [{ end_date: '2025-13-01' }, 'Venue end date is not a real date'],
    [{ start_date: '2025-02-02', end_date: '2025-02-01' }, 'Venue end date cannot be before its start date'],
  ];
  for (const [changes, message] of refusals) {
    assert.throws(() => validateVenue({ ...friday, ...changes }), { message }, JSON.stringify(changes));
  }
});

// At 00:30 on the 5th the date is already past the end date, but the night of the 4th runs until
// 01:00, so the venue has not ended. On the morning of its last day it has not ended either.
test('a venue has ended when its last night is over', () => {
  const ended = (end_date: string | null, now: string) => venueEnded({ ...friday, end_date }, new Date(now));
  assert.equal(ended('2026-12-04', '2026-12-05T00:30'), false);
  assert.equal(ended('2026-12-04', '2026-12-05T02:00'), true);
  assert.equal(ended('2026-12-04', '2026-12-04T10:00'), false);
  assert.equal(ended(null, '2026-12-05T02:00'), false);
});

// An undated venue keeps its bare name even when others share it, and a unique name shows no dates
// although it has some.
test('venues of one name are told apart by their dates', () => {
  const first = { ...friday, start_date: '2024-02-01', end_date: '2025-01-31' };
  const second = { ...friday, id: 'second', start_date: '2025-02-01' };
  const undated = { ...friday, id: 'undated' };
  const anchor = { ...second, id: 'anchor', name: 'The Anchor' };
  const all = [first, second, undated, anchor];
  assert.deepEqual(
    all.map((venue) => venueLabel(venue, all, 'en-GB')),
    ['The Crown — 1 Feb 2024 – 31 Jan 2025', 'The Crown — from 1 Feb 2025', 'The Crown', 'The Anchor'],
  );
  assert.equal(venueDateRangeText({ start_date: null, end_date: '2025-01-31' }, 'en-GB'), 'until 31 Jan 2025');
  // A date that cannot be formatted makes `Intl` throw, and the text is then shown as it stands.
  assert.equal(venueDateRangeText({ start_date: null, end_date: 'soon' }, 'en-GB'), 'until soon');
});

// An unreadable date has NaN for its weekday, which neither `Intl` nor the English list can name,
// so the result is empty.
test('weekdays are named in the language asked for, else in English', () => {
  assert.equal(weekdayName(0, 'de-DE'), 'Sonntag');
  assert.equal(weekdayName(6, 'not a locale'), 'Saturday');
  assert.equal(weekdayName(new Date('unreadable').getDay()), '');
});

// Friday's window ends at minute 1500. A Saturday night from 00:30 starts at 30 + 1440 = 1470 and
// meets it; one from 01:00 starts at 1500 and only touches it.
test('two nights overlap when they can share a minute', () => {
  const early = { start_time: '18:00', end_time: '21:00' };
  const cases: [a: Partial<Venue>, b: Partial<Venue>, overlap: boolean][] = [
    [{}, {}, true],
    [early, { end_time: '23:00' }, false],
    [{}, { day_of_week: 6, start_time: '00:30', end_time: '02:00' }, true],
    [{}, { day_of_week: 6, start_time: '01:00', end_time: '02:00' }, false],
    [{ day_of_week: 6 }, { day_of_week: 0, start_time: '00:30', end_time: '02:00' }, true],
    [{}, { day_of_week: 4 }, false],
    [{}, { start_time: '21:00', end_time: '21:00' }, false],
    // Their periods meet from Monday to Thursday only.
    [{ end_date: '2026-12-10' }, { start_date: '2026-12-07' }, false],
    [{ end_date: '2026-12-11' }, { start_date: '2026-12-07' }, true],
    [{ end_date: '2026-12-04' }, { start_date: '2026-12-05' }, false],
    // The last Friday runs into the first Saturday.
    [
      { end_date: '2026-12-04' },
      { day_of_week: 6, start_time: '00:30', end_time: '02:00', start_date: '2026-12-05' },
      true,
    ],
    [
      { end_date: '2026-12-04' },
      { day_of_week: 6, start_time: '00:30', end_time: '02:00', start_date: '2026-12-06' },
      false,
    ],
  ];
  for (const [a, b, overlap] of cases) {
    const say = `${JSON.stringify(a)} ${JSON.stringify(b)}`;
    assert.equal(venueNightsOverlap({ ...friday, ...a }, { ...friday, ...b }), overlap, say);
    // Swapping the venues turns a shift to the day after into one to the day before, so both
    // directions are tried and must agree.
    assert.equal(venueNightsOverlap({ ...friday, ...b }, { ...friday, ...a }), overlap, `the other way round: ${say}`);
  }
});
