/*
 * Checks how badges are stored, awarded and taken away, through the same channels that the pages
 * use. Games are written straight into attendance and then announced, which sets off the awards a
 * turn later. What was awarded is read from the sync outbox, where each entry also says whether
 * the player is to be notified. Every test starts with a fresh database and three players without
 * games.
 */
import assert from 'node:assert/strict';
import { beforeEach, mock, test } from 'node:test';
import { setImmediate } from 'node:timers/promises';
import type { BadgeInput } from '../../lib/common/competitions/badge.ts';
import { openTestDatabase } from '../../test/support/database.ts';
import { openPage } from '../../test/support/page.ts';
import { insertRow, rows, run } from '../database/index.ts';
import { announce } from '../events.ts';
import { registerCompetitions } from './index.ts';

registerCompetitions();
const { ask } = openPage();
for (const level of ['log', 'error'] as const) mock.method(console, level, () => {});

beforeEach(() => {
  openTestDatabase();
  // With player identity off, awarding stops before it looks at any badge.
  run('INSERT INTO general_settings (player_identity_enabled) VALUES (1)');
  for (const id of ['sam', 'kim', 'ada']) {
    insertRow('player_passes', { id, code: id.toUpperCase(), display_name: id, created_at: '', updated_at: '' });
  }
});

const regular = { name: 'Regular', metric: 'games_played', threshold: 2 };
/**
 * Fails at once with the refusal's own sentence, so that a test does not go on without its badge.
 */
const add = async (changes: BadgeInput = {}) => {
  const answer = await ask('add-badge', { ...regular, ...changes });
  assert.ok(answer.success, answer.error);
  return answer.id;
};

let games = 0;
/** A game of each player, and what follows from it. */
const play = async (...passIds: string[]) => {
  // The game must be stored before it is announced, since the awards count the stored rows. It is
  // announced twice to show that a player named again in the same turn gets no second badge.
  for (const pass_id of passIds) {
    insertRow('attendance', {
      id: `${games++}`,
      pass_id,
      cards_played: 2,
      gig_date: '2026-12-04',
      datetime: '',
      created_at: '',
    });
    announce('participation-changed', pass_id);
    announce('participation-changed', pass_id);
  }
  // Awards are gathered and made once a turn, so they exist only after this wait.
  await setImmediate();
};
/**
 * The outbox keeps its entries when a badge is deleted, so this list shows everything ever awarded
 * in the test, in order.
 */
const awards = () =>
  rows<{ payload: string }>(`SELECT payload FROM sync_outbox WHERE entity = 'player_badges' ORDER BY rowid`).map(
    ({ payload }) => {
      const { pass_code, silent } = JSON.parse(payload);
      return `${pass_code}${silent ? ' silently' : ''}`;
    },
  );

test('whoever crosses the line gets the badge once, and only that is news', async () => {
  // Sam has two games and Kim one before there is a badge that asks for two.
  await play('sam', 'sam', 'kim');
  const id = await add();
  assert.deepEqual(awards(), [], 'a new badge awards nothing by itself');
  assert.deepEqual(await ask('award-badges'), { awarded: 1 });
  // Sam holds it by now, and whoever holds a badge is skipped.
  assert.deepEqual(await ask('award-badges'), { awarded: 0 });
  // Kim reaches two here and is the only one to earn it: Ada has one game, and Sam's third changes
  // nothing.
  await play('kim', 'ada', 'sam');
  await play('kim');
  assert.deepEqual(awards(), ['SAM silently', 'KIM']);

  // Neither the higher number nor the pause takes the badge from its two holders. Ada's second
  // game, which would have met the old threshold, earns nothing.
  await ask('update-badge', { ...regular, id, threshold: 99, status: 'paused' });
  await play('ada');
  const [badge] = await ask('get-badges');
  assert.deepEqual([badge?.awarded_count, badge?.threshold], [2, 99], 'nobody loses it');
  const { earned } = await ask('get-player-badges', 'kim');
  assert.deepEqual(
    earned.map((award) => award.id),
    [id],
  );

  assert.deepEqual(await ask('delete-badge', id), { success: true });
  assert.deepEqual(await ask('delete-badge', id), { success: false, error: 'That badge no longer exists' });
  assert.equal(awards().length, 2);
  assert.deepEqual((await ask('get-player-badges', 'kim')).earned, []);
});

test('a price or a bonus night that the host changes awards at once, silently', async () => {
  const cup = await ask('add-competition', { name: 'Cup', scope: 'all_venues' });
  assert.ok(cup.success);
  await add({ metric: 'points', window_kind: 'competition', competition_id: cup.id, threshold: 10 });
  await play('sam');
  assert.deepEqual(awards(), []);
  // Sam's game had two cards, so at 5 points each they bring the 10 that the badge asks for. The
  // award is there without waiting a turn, because a changed competition is counted directly.
  await ask('set-competition-rule', { competitionId: cup.id, eventType: 'card_played', points: 5 });
  assert.deepEqual(awards(), ['SAM silently']);
});

test('a place among the best is held as long as nobody passes', async () => {
  await add({ rule_type: 'rank', rank_limit: 1 });
  const places = async (id: string) =>
    (await ask('get-player-badges', id)).standings.map(({ position, value }) => [position, value]);
  await play('sam');
  assert.deepEqual(await places('sam'), [[1, 1]]);
  await play('kim', 'kim');
  // Kim's two games beat Sam's one, so Sam has no place left and Kim stands first with a value of
  // 2.
  assert.deepEqual([await places('sam'), await places('kim')], [[], [[1, 2]]]);
  // Only threshold badges are written down as awards; a rank is worked out when it is asked for.
  assert.equal(rows('SELECT id FROM player_badges').length, 0);
});

test('a badge is stored in one form or refused with a sentence', async () => {
  const stored = async (changes: BadgeInput) => {
    const id = await add(changes);
    // A badge that is not found becomes an empty object, which then fails the comparison.
    return (await ask('get-badges')).find((badge) => badge.id === id) ?? {};
  };
  // Expected are only the fields that matter to each case. A threshold of 2.6 is rounded to 3, an
  // unusable icon or colour is replaced, and values that do not apply, such as window_days without
  // a rolling window, become null.
  const forms: [given: BadgeInput, expected: object][] = [
    [
      { threshold: 2.6, icon: 'Skull', colour: '#EF4444' },
      { threshold: 3, icon: 'Award', colour: 'ef4444' },
    ],
    [
      { colour: '123456', pattern_filter: 'full', venue_id: 'x' },
      { colour: '84cc16', pattern_filter: null, venue_id: null },
    ],
    [{ metric: 'wins', pattern_filter: 'line' }, { pattern_filter: 'line' }],
    [
      { push_enabled: true, push_message: ' Well\t\n done ' },
      { push_enabled: 1, push_message: 'Well done' },
    ],
    [
      { rule_type: 'rank', rank_limit: 3, push_enabled: true, push_message: 'Kept' },
      { threshold: null, push_enabled: 0, push_message: 'Kept' },
    ],
    [
      { window_days: 5, competition_id: 'x' },
      { window_days: null, competition_id: null },
    ],
  ];
  for (const [given, expected] of forms) assert.partialDeepStrictEqual(await stored(given), expected);

  const refusals: [BadgeInput, string][] = [
    [{ name: '' }, 'A badge name is required'],
    [{ metric: 'luck' }, 'Choose what the badge counts'],
    [{ scope: 'venue' }, 'Choose a venue, or set the scope to all venues'],
    [{ threshold: '' }, 'A threshold badge needs a number to reach'],
    [{ rule_type: 'rank', rank_limit: 0 }, 'A rank badge needs a top-N number'],
    [{ window_kind: 'rolling_days' }, 'A rolling badge needs a number of days'],
    [{ window_kind: 'competition' }, 'Choose a competition'],
    [{ metric: 'points' }, 'A points badge must be tied to a competition'],
    [{ metric: 'wins', pattern_filter: 'zigzag' }, 'That win type is not one this app can score'],
  ];
  // Every case spoils one thing in a badge that is otherwise accepted, so the sentence must name
  // exactly that.
  for (const [changes, error] of refusals) {
    assert.deepEqual(await ask('add-badge', { ...regular, ...changes }), { success: false, error });
  }
});

test('a milestone of a deleted competition is there for nobody new', async () => {
  const cup = await ask('add-competition', {
    name: 'Cup',
    scope: 'all_venues',
    starts_on: '2026-12-01',
    ends_on: '2026-12-31',
  });
  assert.ok(cup.success);
  await add({ window_kind: 'competition', competition_id: cup.id, threshold: 1 });
  await play('sam');
  assert.deepEqual(awards(), ['SAM']);
  // Sam's game and Kim's are now both outside the cup's dates. Without the cup nothing would limit
  // the badge to December, and Kim's old game would earn it.
  run("UPDATE attendance SET gig_date = '2025-01-01' WHERE pass_id = 'sam'");
  insertRow('attendance', {
    id: 'old',
    pass_id: 'kim',
    cards_played: 2,
    gig_date: '2025-01-01',
    datetime: '',
    created_at: '',
  });
  assert.deepEqual(await ask('delete-competition', cup.id), { success: true });
  await play('kim', 'ada');
  assert.deepEqual(await ask('award-badges'), { awarded: 0 });
  // Sam's award from before the deletion is still the only one, although Kim and Ada have played
  // since.
  assert.deepEqual(awards(), ['SAM']);
});
