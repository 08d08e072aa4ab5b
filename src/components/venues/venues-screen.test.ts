/*
 * Runs the Venues screen against a faked core, covering adding, editing and deleting a venue and
 * the backfill of old games. The fakes record what they are given, so the tests compare both what
 * the host reads and what would be stored. Replies switch between success and refusal within a
 * test.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { VenueBackfill } from '../../../lib/common/venues/answers.ts';
import type { Venue, VenueInput } from '../../../lib/common/venues/venue.ts';
import { openScreen } from '../../../test/support/console-screen.ts';

/**
 * Friday night past midnight, with a start date: values the editor has no fields for, which makes
 * a lost one show up after an edit.
 */
const crown: Venue = {
  id: 'crown',
  name: 'The Crown',
  code: 'CRWN0001',
  day_of_week: 5,
  start_time: '21:00',
  end_time: '01:00',
  start_date: '2025-02-01',
  end_date: null,
};

test('a venue is added with its night, an edit leaves its times alone, and a refusal leaves the editor open', async () => {
  const saved: VenueInput[] = [];
  // While this holds text, save refuses with it and records nothing; emptied, save works again.
  let refusal = '';
  const save = (venue: VenueInput) => {
    if (refusal) return { success: false, error: refusal } as const;
    saved.push(venue);
    return { success: true, id: 'new', code: 'NEW00000' } as const;
  };
  const { page } = await openScreen('Venues', {
    venues: { list: () => [crown], add: save, update: save, delete: () => ({ success: false, error: 'Gone' }) },
    system: { getSystemLocale: () => 'de-DE' },
  });
  await page.getByText('Freitag · from 1. Feb. 2025').waitFor();
  // The passes were not switched on, so the competition panels must be absent.
  assert.equal(await page.getByText('Competitions').count(), 0);

  await page.getByRole('button', { name: 'Add Venue' }).click();
  const editor = page.getByRole('dialog');
  // A new venue starts as Friday, 00:00 to 23:59, which overlaps The Crown before anything is
  // typed.
  await editor.getByText("Same night as The Crown. That's fine").waitFor();
  // Submits with an empty name: the screen has to stop it before the core is called, or saved
  // would hold an extra entry.
  await page.keyboard.press('Enter');
  await page.getByText('Venue name is required').waitFor();
  await editor.getByLabel('Venue name').fill(' Anchor ');
  await editor.getByLabel('Day of the week').selectOption('Montag');
  // Moving the draft to Monday ends the overlap, so the note must go.
  await editor.getByText('Same night as').waitFor({ state: 'detached' });
  await editor.getByLabel('Venue name').press('Enter');
  await page.getByText('Venue added').waitFor();

  refusal = 'That venue no longer exists';
  await page.getByRole('button', { name: 'Edit The Crown' }).click();
  await editor.getByLabel('Venue name').fill('Crown');
  await editor.getByRole('button', { name: 'Save Changes' }).click();
  // The editor stays open with the typed name after the refusal, which is why the next click can
  // save without filling it in again.
  await page.getByText(refusal).waitFor();
  refusal = '';
  await editor.getByRole('button', { name: 'Save Changes' }).click();
  await page.getByText('Venue updated').waitFor();
  // The code is not part of a draft, so an update must arrive without it but with the times and
  // dates untouched.
  const { code: _code, ...fields } = crown;
  const wholeDay = { start_time: '00:00', end_time: '23:59', start_date: null, end_date: null };
  // The order is the add, then the second try of the edit. " Anchor " arrives trimmed.
  assert.deepEqual(saved, [
    { name: 'Anchor', day_of_week: 1, ...wholeDay },
    { ...fields, name: 'Crown' },
  ]);

  await page.getByRole('button', { name: 'Delete The Crown' }).click();
  await page.getByText('Could not delete venue').waitFor();
});

test('old games get their venue only after the host has seen which', async () => {
  // The counts agree with each other: 1 matched, 9 ambiguous and 1 unmatched make 11. Nine
  // ambiguous games are one more than the list names.
  const found: VenueBackfill = {
    success: true,
    preview: true,
    byVenue: [{ name: 'The Crown', count: 1 }],
    matched: 1,
    ambiguous: Array.from({ length: 9 }, (_, index) => ({
      id: `${index}`,
      datetime: '2024-05-03T10:00:00.000Z',
      venues: ['Anchor', 'The Fox'],
    })),
    unmatched: 1,
    total: 11,
  };
  // Notes the preview flag of every call, true for a look and false for a write.
  const written: (boolean | undefined)[] = [];
  const { page } = await openScreen('Venues', {
    venues: {
      list: () => [crown],
      backfillHistory: (options) => {
        written.push(options?.preview);
        // The call is noted before this test, so the first look and the write get the full answer
        // and the third call finds no games left.
        return written.length > 2 ? { ...found, total: 0 } : found;
      },
    },
  });
  const look = page.getByRole('button', { name: 'Backfill History' });
  await look.click();
  const preview = page.getByRole('dialog');
  await preview.getByText('11 games have no venue recorded.').waitFor();
  await preview.getByText('9 games match more than one venue').waitFor();
  // Only eight of the nine are listed; the ninth is in the "more" line.
  assert.equal(await preview.getByText('Anchor or The Fox').count(), 8);
  await preview.getByText('…and 1 more').waitFor();
  await preview.getByText('1 game matches no venue at all').waitFor();
  await preview.getByRole('button', { name: 'Update 1 game' }).click();
  await page.getByText('1 game updated').waitFor();
  // The 9 ambiguous games and the 1 unmatched one.
  await page.getByText('10 left as they were.').waitFor();
  await look.click();
  await page.getByText('Nothing to backfill').waitFor();
  // Look, write, look: nothing was written before the host pressed Update, and the empty second
  // look wrote nothing either.
  assert.deepEqual(written, [true, false, true]);
});
