/*
 * Runs the custom pattern handlers by asking them as a page does. They are registered once, and a
 * test database is opened before each test, so no pattern carries over from one test to the next.
 * The first test covers listing and filtering, the second the life of one pattern from saving to
 * deletion.
 */
import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';
import type { CustomPatternDraft, CustomPatternFilter } from '../../lib/common/game/custom-patterns.ts';
import { openTestDatabase } from '../../test/support/database.ts';
import { openPage } from '../../test/support/page.ts';
import { registerPlay } from './index.ts';

registerPlay();
const { ask } = openPage();

const grid = [
  [true, false],
  [false, true],
];
const save = (pattern: Partial<CustomPatternDraft>) =>
  ask('save-custom-pattern', { name: 'Letter T', grid, ...pattern });

beforeEach(openTestDatabase);

test('a pattern is listed for the grid it was drawn for', async () => {
  // T has no grid size and so is stored with 4, which is why the filter for size 4 finds it below.
  const drawn: [name: string, grid_size: number | undefined, has_free_space: boolean][] = [
    ['stamp', 5, true],
    ['Edge', 5, false],
    ['T', undefined, false],
  ];
  for (const [name, grid_size, has_free_space] of drawn) await save({ name, grid_size, has_free_space });
  // The bare 5 takes both kinds of free space. Names sort without regard to case: by plain
  // character codes, T would come before stamp.
  const cases: [filter: CustomPatternFilter | number | undefined, names: string[]][] = [
    [{ gridSize: 5, hasFreeSpace: true }, ['stamp']],
    [{ gridSize: 5, hasFreeSpace: 0 }, ['Edge']],
    [5, ['Edge', 'stamp']],
    [{ gridSize: 4, hasFreeSpace: false }, ['T']],
    [undefined, ['Edge', 'stamp', 'T']],
  ];
  for (const [filter, names] of cases) {
    assert.deepEqual(
      (await ask('get-custom-patterns', filter)).map(({ name }) => name),
      names,
    );
  }
});

test('a pattern is saved whole, or refused with nothing changed', async (context) => {
  // The refused duplicate name is logged by the handler; the mock keeps that out of the test's
  // output.
  context.mock.method(console, 'error', () => {});
  const saved = await save({});
  assert.ok(saved.success);
  const stored = () => ask('get-custom-pattern', saved.id);
  // The draft holds no creation time, so the test can only ask that there is one and compares the
  // rest exactly.
  const { created_at, ...pattern } = (await stored()) ?? {};
  assert.ok(created_at);
  assert.deepEqual(pattern, {
    id: saved.id,
    name: 'Letter T',
    grid: JSON.stringify(grid),
    grid_size: 4,
    has_free_space: 0,
  });

  assert.deepEqual(await save({ id: saved.id, name: 'Stamp', grid_size: 5, has_free_space: 1 }), saved);
  assert.deepEqual([(await stored())?.name, (await stored())?.has_free_space], ['Stamp', 1]);

  assert.deepEqual(await save({ name: '' }), { success: false, error: 'Name and grid required' });
  assert.deepEqual(await save({ id: 'gone', name: 'New' }), { success: false, error: 'Pattern not found' });
  // Without an id this is an insert, and the row renamed above already holds the name Stamp.
  assert.deepEqual(await save({ name: 'Stamp' }), {
    success: false,
    error: 'UNIQUE constraint failed: custom_patterns.name',
  });
  assert.equal((await ask('get-custom-patterns')).length, 1);

  assert.deepEqual(await ask('delete-custom-pattern', saved.id), { success: true });
  assert.equal(await stored(), undefined);
});
