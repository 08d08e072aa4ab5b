/*
 * Drives the Venues screen in a real page against made-up coreAPI answers. The tests cover what
 * depends on timing or on several panels at once: typing while a table is read anew, lists that
 * follow a change made elsewhere, and an answer that comes after its competition was closed.
 * Several answers are promises the test settles itself, which puts the order of events in its
 * hands.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { CompetitionEntry, OrgStandings, TableRow } from '../../../lib/common/competitions/answers.ts';
import type { RuleInput } from '../../../lib/common/competitions/competition.ts';
import type { Venue } from '../../../lib/common/venues/venue.ts';
import { openScreen } from '../../../test/support/console-screen.ts';
import type { CoreAnswers } from '../../../test/support/core-api.ts';

/**
 * No venue has the id 'gone' unless a test supplies one, so the entry reads "Deleted venue". The
 * null start, single multiplier and prize each give a part of the summary line.
 */
const cup: CompetitionEntry = {
  id: 'cup',
  name: 'Summer Cup',
  scope: 'venue',
  venue_id: 'gone',
  venue_name: null,
  starts_on: null,
  ends_on: '2026-12-31',
  award_kind: 'both',
  prize_description: '$100 bar tab',
  status: 'draft',
  org_id: null,
  created_at: '',
  updated_at: '',
  multiplier_count: 1,
};
/**
 * Players differ in name and code alone, so a test tells tables apart by who is in them.
 */
const row = (display_name: string, code: string): TableRow => ({
  display_name,
  code,
  position: 1,
  points: 2.5,
  games_played: 1,
  cards_played: 2,
  wins: 0,
});

/**
 * What a test passes in for competitions is spread last and so replaces the defaults.
 */
const open = (competitions: CoreAnswers['competitions'], venues: CoreAnswers['venues'] = { list: () => [] }) =>
  openScreen('Venues', {
    players: { isEnabled: () => true },
    venues,
    system: { getSystemLocale: () => 'en-AU' },
    badges: { list: () => [], art: () => ({ icons: [], colours: [] }) },
    competitions: {
      // Both entries share everything but id and name, so a text from the summary is found twice;
      // hence first() in the test below.
      list: () => [cup, { ...cup, id: 'league', name: 'League' }],
      // No rules, so every price starts at 0.
      get: (id) => ({ ...cup, id, name: `The ${id}`, rules: [], multipliers: [] }),
      // The name carries the id that was asked for, which shows whose table is on screen.
      standings: (id) => ({ standings: [row(`local of ${id}`, 'L')] }),
      ...competitions,
    },
  });

test('a price is saved on leaving its field, and what is typed in the next one stays', async () => {
  const prices: RuleInput[] = [];
  // Settles the latest request for standings; each new request replaces it.
  let answerTable = () => {};
  const { page } = await open({
    // An empty table for the whole business, so this computer's own standings are the ones shown.
    orgStandings: () => ({ enabled: true, standings: [], soloOperator: true }),
    setRule: (price) => {
      prices.push(price);
      return { success: true };
    },
    standings: () => new Promise((done) => (answerTable = () => done({ standings: [row('Sam', 'S')] }))),
  });
  await page.getByText('any time → 2026-12-31 · 1 bonus night · $100 bar tab').first().waitFor();
  await page.getByText('Deleted venue').first().waitFor();
  await page.getByRole('button', { name: 'Standings and scoring Summer Cup' }).click();
  answerTable();
  const dialog = page.getByRole('dialog');
  await dialog.getByText('2.5 pts · 1 game · 2 cards · 0 wins').waitFor();
  await dialog.getByLabel('Each card played').fill('3');
  // Leaving the field saves the 3, and that makes the dialog read the standings again.
  await page.keyboard.press('Tab');
  await page.keyboard.type('7');
  // Lets that new reading arrive between the 7 and the 5. If it reset the fields, the value would
  // not end up as 75.
  answerTable();
  await page.keyboard.type('5');
  // exact, because "Double line — across" contains this label too.
  assert.equal(await dialog.getByLabel('Line — across', { exact: true }).inputValue(), '75');
  assert.equal(await dialog.getByLabel('Each card played').inputValue(), '3');

  // Closing the dialog while the cursor is in the field has to save it as well: the 75 below was
  // never left with Tab.
  await page.keyboard.press('Escape');
  await dialog.waitFor({ state: 'detached' });
  answerTable();
  // Two saves in all: one per field left, none per key. The price of a card has no pattern, hence
  // null.
  assert.deepEqual(
    prices.map(({ patternType, points }) => [patternType, points]),
    [
      [null, 3],
      ['horizontal', 75],
    ],
  );
  await page.getByRole('button', { name: 'New Competition' }).click();
  await dialog.getByText('Both dates are included.').waitFor();
  assert.equal(await dialog.getByLabel('Where it runs').inputValue(), '', 'without a venue it runs at all of them');
});

test('what is renamed or new above shows in the lists below at once', async () => {
  // Has the id that cup refers to, so both competitions and venues show this name.
  const venue = { id: 'gone', name: 'The Crown', day_of_week: 5, start_time: '00:00', end_time: '23:59' } as Venue;
  // list hands out this array and add pushes to it, so a new entry shows once the screen reads the
  // list again.
  const competitions = [cup];
  const { page } = await open(
    {
      list: () => competitions,
      add: ({ name = '' }) => {
        competitions.push({ ...cup, id: 'new', name });
        return { success: true, id: 'new' };
      },
    },
    {
      // A copy per reading, so that the rename below does not alter an object already handed out.
      list: () => [{ ...venue }],
      update: ({ name }) => {
        venue.name = name;
        return { success: true };
      },
    },
  );
  const editor = page.getByRole('dialog');
  await page.getByRole('button', { name: 'Edit The Crown' }).click();
  await editor.getByLabel('Venue name').fill('The Anchor');
  await page.keyboard.press('Enter');
  // The competition itself was not touched; its entry looks the name up among the venues and so
  // must follow the rename.
  await page.getByRole('region', { name: 'Competitions' }).getByText('The Anchor').waitFor();

  await page.getByRole('button', { name: 'New Competition' }).click();
  await editor.getByLabel('Name').fill('Winter Cup');
  // Until then it could be the second half of the double click that opened the form.
  await page.waitForFunction((until) => performance.now() > until, await page.evaluate('performance.now() + 500'));
  // A click beside the dialog must not close it or lose what was typed: the Enter that follows
  // still creates the competition.
  await page.mouse.click(5, 5);
  await page.keyboard.press('Enter');
  await page.getByText('Competition created').waitFor();
  await page.getByRole('button', { name: 'New Badge' }).click();
  await editor.getByLabel('Over what period').selectOption('One competition');
  // The option exists because the badge panel shares its data with the competitions panel, which
  // reloaded after the save.
  await editor.getByLabel('Competition').selectOption('Winter Cup');
});

test('the table of the whole business takes the place of this one, for the competition that is open', async () => {
  // One open answer per competition id, so they can be given in any order.
  const answers = new Map<string, (answer: OrgStandings) => void>();
  let exported: readonly TableRow[] | undefined;
  const { page } = await open({
    orgStandings: (id) => new Promise((done) => answers.set(id, done)),
    exportStandings: (_id, table) => {
      exported = table;
      return { success: true, path: '/cup.csv', count: 1 };
    },
  });
  const dialog = page.getByRole('dialog');
  await page.getByRole('button', { name: 'Standings and scoring Summer Cup' }).click();
  await dialog.getByText('local of cup').waitFor();
  // Closes the first competition while its table for the whole business is still awaited.
  await page.keyboard.press('Escape');
  await page.getByRole('button', { name: 'Standings and scoring League' }).click();
  await dialog.getByText('local of league').waitFor();
  // Comes in when League is open and must be dropped; otherwise Latecomer would stand in the wrong
  // table.
  answers.get('cup')?.({ enabled: true, standings: [row('Latecomer', 'X')] });
  answers.get('league')?.({ enabled: true, standings: [row('Sam', 'S'), row('Kim', 'K')] });
  await dialog.getByText('Across every machine your business runs.').waitFor();
  assert.equal(await dialog.getByText('Latecomer').count(), 0);
  await dialog.getByRole('button', { name: 'Export CSV' }).click();
  await page.getByText('/cup.csv').waitFor();
  // The export gets the rows on screen, which are now those of the whole business and not "local
  // of league".
  assert.deepEqual(exported, [row('Sam', 'S'), row('Kim', 'K')]);
});
