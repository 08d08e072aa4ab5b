/*
 * Holds the night rules to fixed local times: which night a moment falls into, which date is
 * stored, how a venue's dates bound it and which venue a past game gets. `at` turns a wall-clock
 * time into UTC text and the code under test has to find its way back to the local date. The cases
 * vary one Friday venue by a few fields.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import {
  addDays,
  gigDateFor,
  isWithinVenueDates,
  localDateKey,
  matchVenueForGame,
  storedGigDate,
  timeToMinutes,
} from './gig-date.ts';
import type { Venue } from './venue.ts';

// Far from UTC, so that a date taken from the timestamp's own text comes out wrong.
process.env.TZ = 'Australia/Sydney';

/** 4 December 2026 is a Friday. */
const at = (local: string) => new Date(`${local}:00`).toISOString();

/**
 * Its window is minute 1260 to 1500, past 1440 because the end lies on Saturday. The changes are
 * spread last, so they win over these values.
 */
const venue = (changes: Partial<Venue> = {}): Venue => ({
  id: 'crown',
  name: 'The Crown',
  code: 'CRWN0001',
  day_of_week: 5,
  start_time: '21:00',
  end_time: '01:00',
  start_date: null,
  end_date: null,
  ...changes,
});

// The end is exclusive: 00:59 on Saturday counts as 59 + 1440 = 1499 and still belongs to Friday,
// while 01:00 gives 1500 and is out.
test('a moment belongs to the night it falls into, past midnight to the evening before', () => {
  const wholeDay = { start_time: '00:00', end_time: '23:59' };
  const newYear = { day_of_week: 4, start_time: '20:00', end_time: '02:00' };
  const cases: [moment: string, changes: Partial<Venue>, night: string | null][] = [
    ['2026-12-04T20:59', {}, null],
    ['2026-12-04T21:00', {}, '2026-12-04'],
    ['2026-12-05T00:59', {}, '2026-12-04'],
    ['2026-12-05T01:00', {}, null],
    ['2026-12-05T21:30', {}, null],
    ['2026-12-06T01:30', { day_of_week: 6, start_time: '22:00', end_time: '02:00' }, '2026-12-05'],
    ['2027-01-01T00:30', newYear, '2026-12-31'],
    ['2026-12-04T00:00', wholeDay, '2026-12-04'],
    ['2026-12-04T23:58', wholeDay, '2026-12-04'],
    ['2026-12-04T23:59', wholeDay, null],
    ['2026-12-05T00:30', wholeDay, null],
    ['2026-12-04T21:30', { start_time: ' 9:05 ', end_time: '22:00' }, '2026-12-04'],
    ['2026-12-04T21:30', { start_time: '21:00', end_time: '21:00' }, null],
    ['2026-12-04T21:30', { end_time: '25:00' }, null],
    ['2026-12-04T21:30', { end_time: '' }, null],
    ...[7, -1, 4.5].map((day_of_week): [string, Partial<Venue>, null] => ['2026-12-04T21:30', { day_of_week }, null]),
  ];
  for (const [moment, changes, night] of cases) {
    assert.equal(gigDateFor(at(moment), venue(changes)), night, `${moment} ${JSON.stringify(changes)}`);
  }
});

// At 02:00 the minute is 1560, past the window's 1500, so Saturday's own date is stored.
test('every record gets a night: outside the hours the calendar date', () => {
  assert.equal(storedGigDate(at('2026-12-05T00:30'), venue()), '2026-12-04');
  assert.equal(storedGigDate(at('2026-12-05T02:00'), venue()), '2026-12-05');
  assert.equal(storedGigDate(at('2026-12-05T00:30')), '2026-12-05');
  assert.equal(storedGigDate('yesterday', venue()), null);
});

// Both bounds are inclusive. As plain text "2025-1-5" would sort before the date and let it in, so
// the form has to be checked as well.
test('the dates a venue ran bound its nights; a malformed bound admits none', () => {
  const cases: [Partial<Venue>, boolean][] = [
    [{}, true],
    [{ start_date: '2026-12-04', end_date: '2026-12-04' }, true],
    [{ start_date: '2026-12-05' }, false],
    [{ end_date: '2026-12-03' }, false],
    [{ start_date: '2025-1-5' }, false],
    [{ start_date: '', end_date: '' }, true],
  ];
  for (const [dates, within] of cases) {
    assert.equal(isWithinVenueDates('2026-12-04', venue(dates)), within, JSON.stringify(dates));
  }
});

// Half past twelve on the 5th belongs to the night of the 4th. The venue that ended on the 4th
// therefore claims it, and its successor from the 5th does not.
test('a past game gets a venue only when exactly one claims it', () => {
  const moment = at('2026-12-05T00:30');
  const crown = venue({ end_date: '2026-12-04' });
  const anchor = venue({ id: 'anchor' });
  const successor = venue({ id: 'successor', start_date: '2026-12-05' });
  assert.deepEqual(matchVenueForGame(moment, [successor, crown]), { match: crown, candidates: [crown] });
  assert.deepEqual(matchVenueForGame(moment, [anchor, crown]), { match: null, candidates: [anchor, crown] });
  assert.deepEqual(matchVenueForGame(moment), { match: null, candidates: [] });
});

// 9:05 is 9 * 60 + 5 = 545. Years keep four digits because dates are compared as text.
test('clock times and dates', () => {
  const times: [string | null, number | null][] = [
    [' 9:05 ', 545],
    ['00:00', 0],
    ['23:59', 1439],
    ['24:00', null],
    ['12:60', null],
    ['9:5', null],
    ['930', null],
    [null, null],
  ];
  for (const [time, minutes] of times) assert.equal(timeToMinutes(time), minutes, `${time}`);
  assert.equal(addDays('2024-03-01', -1), '2024-02-29');
  assert.equal(addDays('2024-12-31', 1), '2025-01-01');
  assert.equal(localDateKey(new Date('0987-01-02T00:00')), '0987-01-02');
});
