/*
 * Checks the sorting and the summary as plain functions, then plays the whole check-off through
 * the console page against a stubbed core. The page test is one continuous story: each step builds
 * on the ticks, counts and search left by the one before, so steps cannot be reordered freely.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { formatDisplayTime } from '../../../../../lib/common/display-date.ts';
import type { CheckOffPlayer, CheckOffSave, CheckOffSaved } from '../../../../../lib/common/players/who-played.ts';
import { openConsolePage } from '../../../../../test/support/core-api.ts';
import { inOrder, summary } from './check-off.ts';

/**
 * An unticked paper player without a count or an earlier visit; the id serves as the name and, in
 * capitals, as the code.
 */
const player = (id: string, changes: Partial<CheckOffPlayer> = {}): CheckOffPlayer => ({
  id,
  code: id.toUpperCase(),
  displayName: id,
  attending: false,
  cardsPlayed: null,
  onPhone: false,
  lastSeenAtVenue: null,
  ...changes,
});

test('who is ticked comes first, then the regulars of the venue', () => {
  // Given out of order on purpose. "new" and "newer" tie on every test, so they must keep the
  // order they came in.
  const players = [
    player('new'),
    player('long ago', { lastSeenAtVenue: '2025-01-01T10:00:00.000Z' }),
    player('last week', { lastSeenAtVenue: '2026-01-01T10:00:00.000Z' }),
    player('here', { attending: true }),
    player('newer'),
  ];
  assert.deepEqual(
    inOrder(players).map(({ id }) => id),
    ['here', 'last week', 'long ago', 'new', 'newer'],
  );
});

test('the summary counts cards, and heads only of those on paper', () => {
  const here = { attending: true, cardsPlayed: 1 };
  const one = [player('a', here), player('b')];
  // Cards: 1 for a, the default 2 for b, who has no count, and 1 for c, which makes 4. Only a and
  // b are on paper, and 2 is more than the recorded 1. In the list above, one head against 1 adds
  // no notice.
  const mixed = [player('a', here), player('b', { attending: true }), player('c', { ...here, onPhone: true })];
  assert.equal(summary(one, { playersPaper: 1 }, 2), '1 named, 1 card');
  assert.equal(summary(mixed, { playersPaper: 1 }, 2), '3 named, 4 cards · paper headcount will rise from 1 to 2');
});

test('the host ticks players off, and a refused save keeps the ticks', async () => {
  const saves: CheckOffSave[] = [];
  // Taken in turn, one for each save: the first refuses, the second accepts.
  const answers: CheckOffSaved[] = [
    { success: false, error: 'The disk is full' },
    { success: true, attending: 2, added: 1, updated: 0, removed: 1 },
  ];
  const game = { id: 'old', datetime: '2026-03-06T10:00:00.000Z', playlistId: 'hits', playlistName: 'Hits' };
  const { page } = await openConsolePage({
    auth: { getToken: () => 'token' },
    profile: { get: () => null, sync: () => ({ success: false, error: 'offline' }) },
    players: {
      isEnabled: () => true,
      listGameAttendance: () => ({
        success: true,
        game: { id: 'old', datetime: game.datetime, venueName: 'Bar', playlistName: 'Hits', playersPaper: 3 },
        defaultCards: 2,
        players: [player('Ana', { attending: true, cardsPlayed: 6 }), player('Kim'), player('Sam')],
      }),
      setGameAttendance: (save) => {
        saves.push(save);
        return answers[saves.length - 1] as CheckOffSaved;
      },
    },
    venues: { list: () => [] },
    sounds: { list: () => [] },
    system: { getSystemLocale: () => 'en-AU' },
    // Two rounds of one evening.
    history: { list: () => [{ ...game, id: 'later', datetime: '2026-03-06T11:00:00.000Z' }, game] as never },
  });
  await page.getByRole('link', { name: 'Play Game' }).first().click();
  await page.getByRole('button', { name: 'History' }).click();
  const when = formatDisplayTime(game.datetime);
  await page.getByRole('button', { name: `Who played on ${when}` }).click();
  const dialog = page.getByRole('dialog', { name: 'Who played' });
  await dialog.getByText(`${when} · Bar · Hits`).waitFor();

  await dialog.getByText('Kim', { exact: true }).click();
  const cards = dialog.getByRole('spinbutton', { name: 'Cards played by Kim' });
  // Kim came without a count, so the tick filled in the default of 2.
  assert.equal(await cards.inputValue(), '2');
  // The count of -3 ends as 1, the least allowed, and emptying the field afterwards does not
  // change it.
  await cards.fill('-3');
  await cards.fill('');
  await cards.blur();
  assert.equal(await cards.inputValue(), '1', 'an emptied field keeps the last count');
  await dialog.getByRole('checkbox', { name: 'Ana played this game' }).click();
  assert.equal(await dialog.getByRole('spinbutton', { name: 'Cards played by Ana' }).inputValue(), '');
  // Only Sam matches, so Kim's tick is hidden from here on and must still be saved.
  await dialog.getByRole('searchbox').fill('sa');
  assert.equal(await dialog.getByRole('checkbox').count(), 1);
  await dialog.getByRole('checkbox').click();

  await dialog.getByRole('button', { name: 'Save' }).click();
  await page.getByText('The disk is full').waitFor();
  // Nothing is ticked again before this second try.
  await dialog.getByRole('button', { name: 'Save' }).click();
  await page.getByText('2 players recorded').waitFor();
  await page.getByText('1 added, 1 removed').waitFor();
  await dialog.waitFor({ state: 'detached' });
  // Ana is missing because she was unticked. Kim comes first because the search sorted the ticked
  // Kim to the top before Sam was ticked.
  const entries = [
    { passId: 'Kim', cardsPlayed: 1 },
    { passId: 'Sam', cardsPlayed: 2 },
  ];
  // Both tries must have sent the same entries, which proves that the refusal lost nothing.
  assert.deepEqual(saves, Array(2).fill({ gameHistoryId: 'old', entries }));
});
