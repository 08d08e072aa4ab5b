/*
 * Drives the Custom Patterns screen through one long story: a new pattern that is refused several
 * times and then saved, a change to a stored one, and the removal of a damaged one. The core is
 * played by a few functions over local variables, and each step relies on what the earlier ones
 * left in them, so the order matters.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { CustomPattern, CustomPatternDraft } from '../../../../lib/common/game/custom-patterns.ts';
import { openConsolePage } from '../../../../test/support/core-api.ts';

const row = (name: string, squares: boolean[][]): CustomPattern => ({
  id: `id of ${name}`,
  name,
  grid: JSON.stringify(squares),
  grid_size: squares.length,
  has_free_space: 0,
  created_at: '',
});

test('a host draws a pattern, changes it and deletes it', async () => {
  const corner = [
    [true, true, false],
    [true, false, false],
    [false, false, false],
  ];
  // The grid text of "Damaged" is not valid JSON, so editing it has to fail while deleting it
  // still works.
  let stored = [row('Corner', corner), { ...row('Damaged', []), grid: '[[tr' }];
  let refusal: string | null = 'The disk is full';
  const saved: CustomPatternDraft[] = [];
  const { page } = await openConsolePage({
    auth: { getToken: () => 'token' },
    profile: { get: () => null },
    patterns: {
      list: () => stored,
      get: (id) => stored.find((pattern) => pattern.id === id),
      // A save is recorded but never added to stored, which is why "Dot" is not in the list
      // compared at the end.
      save: (draft) => {
        if (refusal) return { success: false, error: refusal };
        saved.push(draft);
        return { success: true, id: draft.id ?? 'new' };
      },
      delete: (id) => {
        stored = stored.filter((pattern) => pattern.id !== id);
        return { success: true };
      },
    },
  });
  const press = (name: string) => page.getByRole('button', { name, exact: true }).click();
  await page.getByRole('link', { name: 'Custom Patterns' }).click();

  await press('New 5×5 ★');
  await page.getByRole('dialog', { name: 'New pattern (5×5 ★)' }).waitFor();
  // Typed without clicking a field first, so this also shows that the dialog puts the focus on the
  // name. Trimmed, the name collides with the stored "Corner".
  await page.keyboard.type(' Corner ');
  await press('Row 1, column 5');
  await press('Row 1, column 4');
  // The second press turns the square off again, leaving only column 5 marked in this row.
  await press('Row 1, column 4');
  await press('Save Pattern');
  await page.getByText('Another pattern has this name.').waitFor();
  await page.getByLabel('Name').fill(' ');
  await press('Save Pattern');
  await page.getByText('Give the pattern a name.').waitFor();
  await page.getByLabel('Name').fill(' Dot ');
  await press('Save Pattern');
  await page.getByText('The disk is full').waitFor();
  // The draft outlives the refusal, so pressing Save again is enough.
  refusal = null;
  await press('Save Pattern');
  await page.getByText('Pattern saved').waitFor();
  // The centre is true without having been pressed: the free square is marked from the start.
  const grid = Array.from({ length: 5 }, (_, row) =>
    Array.from({ length: 5 }, (_, column) => (row === 2 && column === 2) || (row === 0 && column === 4)),
  );
  // Taking the draft out with pop leaves the later edit as the first entry of saved.
  assert.deepEqual(saved.pop(), { id: undefined, name: 'Dot', grid, grid_size: 5, has_free_space: 1 });

  await press('Edit Corner');
  // These are all the marked squares of "Corner", so the shape is now empty.
  for (const square of ['Row 1, column 1', 'Row 1, column 2', 'Row 2, column 1']) await press(square);
  await press('Save Pattern');
  await page.getByText('Mark at least one cell.').waitFor();
  await press('Row 3, column 3');
  await press('Save Pattern');
  await page.getByRole('dialog').waitFor({ state: 'detached' });
  const [last] = saved;
  // Row 3, column 3 of a 3×3 grid has the flat index 2 × 3 + 2 = 8.
  assert.deepEqual([last?.id, last?.grid.flat().lastIndexOf(true)], ['id of Corner', 8]);

  await press('Edit Damaged');
  await page.getByText('Could not open this pattern — its data looks corrupt.').waitFor();
  await press('Delete Damaged');
  await page.getByText('Pattern deleted').waitFor();
  assert.deepEqual(
    stored.map(({ name }) => name),
    ['Corner'],
  );
});
