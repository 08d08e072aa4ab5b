/*
 * Checks `tonightsVenueId` with fixed moments, so that the result doesn't depend on the day the
 * test runs.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { Venue } from '../../../../lib/common/venues/venue.ts';
import { tonightsVenueId } from './venue-choice.ts';

const venue = (id: string, day_of_week: number) =>
  ({ id, name: id, day_of_week, start_time: '19:00', end_time: '23:00', start_date: null, end_date: null }) as Venue;
/**
 * Crown and Fox share Friday (5) and Swan has Tuesday (2), so on Sunday no venue is running.
 */
const venues = [venue('crown', 5), venue('fox', 5), venue('swan', 2)];
/** In the host's own time. */
const friday = new Date(2026, 0, 9, 20).toISOString();
const sunday = new Date(2026, 0, 11, 20).toISOString();

test('the clock picks the venue, and the host keeps theirs until another night begins', () => {
  // Swan on Friday gives way to Crown, the first running venue, even after a choice; on Sunday it
  // stays only if `chosenOnce` is true.
  const cases: [stored: string, chosenOnce: boolean, now: string, picked: string][] = [
    ['swan', false, friday, 'crown'],
    ['swan', false, sunday, ''],
    ['swan', true, sunday, 'swan'],
    ['swan', true, friday, 'crown'],
    // Two venues share the night: the host's is as good as the first.
    ['fox', true, friday, 'fox'],
    ['', true, sunday, ''],
    ['deleted', true, sunday, ''],
  ];
  for (const [stored, chosenOnce, now, picked] of cases) {
    assert.equal(tonightsVenueId(venues, { stored, chosenOnce, now }), picked, `${stored || 'none'} at ${now}`);
  }
});
