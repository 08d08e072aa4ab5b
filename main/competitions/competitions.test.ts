/*
 * Drives competitions through the same channels that the page uses, against a new test database
 * for each test, and reads the outbox table to see what would be sent. The helpers play games and
 * wins straight into the tables, so the standings asked for afterwards are worked out from known
 * numbers. One test follows prices and bonus nights, one the stored form and its refusals, one the
 * order of the list, and the last the exported file. Within a test the steps build on each other,
 * so moving one changes the totals after it.
 */
import assert from 'node:assert/strict';
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { beforeEach, mock, test } from 'node:test';
import type { TableRow } from '../../lib/common/competitions/answers.ts';
import { openTestDatabase } from '../../test/support/database.ts';
import { openPage } from '../../test/support/page.ts';
import { testFolder } from '../../test/support/user-data.ts';
import { insertRow, rows, run } from '../database/index.ts';
import { registerCompetitions } from './index.ts';
import { exportStandings } from './standings.ts';

registerCompetitions();
const { ask } = openPage();
mock.method(console, 'error', () => {});

const friday = '2026-12-04';

// Player Passes must be on, or the reads answer with nothing and the writes are refused. The names
// begin with an equals sign for the sake of the export test, where a spreadsheet would take such a
// cell for a formula.
beforeEach(() => {
  openTestDatabase();
  run('INSERT INTO general_settings (player_identity_enabled) VALUES (1)');
  for (const id of ['sam', 'kim']) {
    insertRow('player_passes', { id, code: id.toUpperCase(), display_name: `=${id}`, created_at: '', updated_at: '' });
  }
});

/**
 * One counter gives ids to attendance and wins alike. It runs on through the tests, which does no
 * harm as each has its own database.
 */
let facts = 0;
const played = (pass_id: string, cards_played: number, changes = {}) =>
  insertRow('attendance', {
    id: `${facts++}`,
    pass_id,
    cards_played,
    gig_date: friday,
    datetime: '',
    created_at: '',
    ...changes,
  });
const won = (pass_id: string, pattern_type: string) =>
  insertRow('wins', { id: `${facts++}`, pass_id, pattern_type, gig_date: friday, datetime: '', created_at: '' });

/**
 * A refusal fails the test here with its own sentence, so callers can rely on getting an id.
 */
const add = async (changes = {}): Promise<string> => {
  const answer = await ask('add-competition', { name: 'Cup', scope: 'all_venues', ...changes });
  assert.ok(answer.success, answer.error);
  return answer.id;
};
const table = async (id: string) =>
  (await ask('get-competition-standings', id)).standings.map(({ code, points }) => `${code} ${points}`).join(', ');
/**
 * Payloads are parsed back from the outbox. The tests look at the first one, which holds the
 * latest state even after many changes to the same competition.
 */
const queued = (id: string) =>
  rows<{ payload: string }>('SELECT payload FROM sync_outbox WHERE entity_id = ?', id).map(({ payload }) =>
    JSON.parse(payload),
  );

test('the table follows every change of a price or a bonus night, and the server gets the whole each time', async () => {
  const cup = await add();
  played('sam', 3);
  played('kim', 4);
  played('kim', 9, { voided_at: '2026' });
  won('sam', 'cross');
  // Sam has 3 for cards and 2 for the cross at the starting prices. Kim has 4, for the voided 9
  // cards do not count.
  assert.equal(await table(cup), 'SAM 5, KIM 4');

  const price = (eventType: 'card_played' | 'pattern_win', points: unknown, patternType: string | null = null) =>
    ask('set-competition-rule', { competitionId: cup, eventType, patternType, points });
  const night = (changes: object) =>
    ask('add-competition-multiplier', { competitionId: cup, onDate: friday, multiplier: 2, ...changes });
  // Prices are rounded to whole points and held between 0 and 1000, and an empty field counts as
  // 0. The last pair leaves the price at 2, on which the totals below depend.
  for (const [points, stored] of [
    [2.5, 3],
    [-5, 0],
    [5000, 1000],
    ['', 0],
    [2.4, 2],
  ]) {
    await price('card_played', points);
    // Relies on the card price being the first rule in the list.
    const [rule] = (await ask('get-competition', cup))?.rules ?? [];
    assert.equal(rule?.points, stored);
  }
  await price('pattern_win', 1, 'cross');
  // Kim has 4 × 2 = 8, Sam 3 × 2 + 1 = 7.
  assert.equal(await table(cup), 'KIM 8, SAM 7');
  // The multiplier may arrive as text. It touches wins alone, so Sam gets 6 + 1 × 2.5 = 8.5 and
  // Kim stays at 8.
  assert.deepEqual(await night({ appliesTo: 'wins', multiplier: '2.5' }), { success: true });
  assert.equal(await table(cup), 'SAM 8.5, KIM 8');
  assert.deepEqual(await night({ onDate: '' }), { success: false, error: 'Pick a date' });
  assert.deepEqual(await night({ multiplier: 0 }), { success: false, error: 'The multiplier must be above zero' });

  const [{ rules, multipliers }] = queued(cup);
  // Still the ten rules that the competition began with: setting a price changed the existing rows
  // and added none.
  assert.deepEqual([rules.length, multipliers.length], [10, 1]);
  // The id comes from the payload, since adding a night answers with success only.
  assert.deepEqual(await ask('delete-competition-multiplier', multipliers[0].id), { success: true });
  assert.deepEqual(await ask('delete-competition-multiplier', multipliers[0].id), {
    success: false,
    error: 'That night is already gone',
  });
  assert.equal(queued(cup)[0].multipliers.length, 0);

  assert.deepEqual(await ask('delete-competition', cup), { success: true });
  const [tombstone] = queued(cup);
  // The rules are still in the last message although their rows are gone, so they must be read
  // before the delete.
  assert.deepEqual([tombstone.status, tombstone.rules.length], ['deleted', 10]);
  assert.deepEqual(await ask('get-competition-standings', cup), { standings: [] });
  // Three includes the voided one: deleting a competition leaves the games alone.
  assert.equal(rows('SELECT id FROM attendance').length, 3);
  assert.deepEqual(await ask('delete-competition', cup), {
    success: false,
    error: 'That competition no longer exists',
  });
});

test('a competition is stored in one form or refused with a sentence', async () => {
  // The name is trimmed before it is cut to 80; the other way round only 78 letters would remain.
  // A venue is dropped when the scope is all venues, an unknown status becomes active, and a blank
  // prize becomes null.
  const id = await add({ name: `  ${'x'.repeat(90)}`, venue_id: 'crown', status: 'odd', prize_description: ' ' });
  const { name, venue_id, status, prize_description } = (await ask('get-competition', id)) ?? {};
  assert.deepEqual([name?.length, venue_id, status, prize_description], [80, null, 'active', null]);
  const refusals: [changes: object, error: string][] = [
    [{ name: ' ' }, 'A competition name is required'],
    [{ scope: undefined }, 'Choose a venue, or set the scope to all venues'],
    [{ starts_on: '1 May' }, 'Competition start date must be YYYY-MM-DD'],
    [{ starts_on: friday, ends_on: '2026-12-03' }, 'A competition cannot end before it starts'],
    [{ id: 'gone' }, 'That competition no longer exists'],
  ];
  for (const [changes, error] of refusals) {
    // The changes are spread last, so each case spoils one valid input, even its id.
    const answer = await ask('update-competition', { id, name: 'Cup', scope: 'all_venues', ...changes });
    assert.deepEqual(answer, { success: false, error });
  }
});

test('running competitions come first, then the newest', async () => {
  await add({ name: 'draft', status: 'draft', starts_on: '2027-01-01' });
  await add({ name: 'open' });
  await add({ name: 'b', starts_on: friday });
  await add({ name: 'A', starts_on: friday, scope: 'venue', venue_id: 'gone' });
  const list = await ask('get-competitions');
  // The draft has the latest start yet comes last, because status counts before date. The one
  // without a start date follows those that have one.
  assert.deepEqual(
    list.map(({ name }) => name),
    ['A', 'b', 'open', 'draft'],
  );
  // A venue id that matches no venue gives a null name and does not drop the competition from the
  // list.
  assert.deepEqual([list[0]?.venue_name, list[0]?.multiplier_count], [null, 0]);
  run('UPDATE general_settings SET player_identity_enabled = 0');
  assert.deepEqual(await ask('get-competitions'), []);
  assert.deepEqual(await ask('delete-competition', list[0]?.id ?? ''), {
    success: false,
    error: 'Player Passes are turned off',
  });
});

test('the file is the table on screen', async () => {
  const cup = await add({ name: 'Summer: "Cup"' });
  const path = join(testFolder, 'standings.csv');
  let proposed: string | undefined;
  // Stands in for the save dialog: it notes the proposed name and answers with a fixed path.
  const save = (shown?: TableRow[]) =>
    exportStandings(cup, shown, async ({ defaultPath }) => {
      proposed = defaultPath;
      return path;
    });
  assert.deepEqual(await save(), { success: false, error: 'No games have counted towards this competition yet' });

  played('sam', 2);
  played('kim', 2);
  // An empty table from the page is not written as such; the standings are worked out instead,
  // hence two rows.
  assert.deepEqual(await save([]), { success: true, path, count: 2 });
  // Each run of other characters becomes one underscore, so the closing quote and the suffix give
  // two in a row.
  assert.equal(proposed, 'Summer_Cup__standings.csv');
  const head = 'position,player,code,points,games_played,cards_played,wins';
  assert.equal(
    readFileSync(path, 'utf8'),
    `${head}\n"1","'=kim","KIM","2","1","2","0"\n"2","'=sam","SAM","2","1","2","0"`,
  );
  // Rows that the page does show are written as they are, shared first place included, though
  // neither player is in this competition.
  const shared = { position: 1, points: 2.5, games_played: 1, cards_played: 1, wins: 0 };
  await save([
    { ...shared, display_name: 'Al "Ace"', code: 'AL' },
    { ...shared, display_name: '', code: null },
  ]);
  assert.equal(
    readFileSync(path, 'utf8'),
    `${head}\n"1","Al ""Ace""","AL","2.5","1","1","0"\n"1","Unknown player","","2.5","1","1","0"`,
  );
  assert.deepEqual(await exportStandings(cup, [], async () => null), { success: false, canceled: true });
});
