/** The winning patterns that the host has drawn. Deleting the one in play leaves a game that no card can win. */
import { randomUUID } from 'node:crypto';
import { errorMessage } from '../../lib/common/error-message.ts';
import type {
  CustomPattern,
  CustomPatternDraft,
  CustomPatternEntry,
  CustomPatternFilter,
  CustomPatternSaved,
} from '../../lib/common/game/custom-patterns.ts';
import { insertRow, row, rows, run, updateRow } from '../database/index.ts';
import { announce } from '../events.ts';
import { readPatternRule } from './pattern-rule.ts';

/** By name. A number is a grid size; a size alone takes patterns with and without a free centre. */
export const customPatterns = (filter?: CustomPatternFilter | number | null): CustomPatternEntry[] => {
  // A bare number leaves hasFreeSpace undefined, and null or no filter leaves both undefined.
  const { gridSize, hasFreeSpace } = typeof filter === 'number' ? { gridSize: filter } : (filter ?? {});
  // Without a size, or with 0, ?1 is null and every pattern is listed, whatever hasFreeSpace says.
  // With 5 alone, ?2 is null and the column is compared with itself, so both kinds pass; with 5
  // and 0, only rows holding 0 do.
  return rows<CustomPatternEntry>(
    `SELECT id, name, grid_size, has_free_space FROM custom_patterns
     WHERE ?1 IS NULL OR (grid_size = ?1 AND has_free_space = ifnull(?2, has_free_space))
     ORDER BY name COLLATE NOCASE`,
    gridSize || null,
    hasFreeSpace == null ? null : Number(!!hasFreeSpace),
  );
};

export const customPattern = (id: string): CustomPattern | undefined =>
  row<CustomPattern>('SELECT * FROM custom_patterns WHERE id = ?', id);

/**
 * The Game Window is told only when the edited pattern is the one in play. The round-changed event
 * carries no argument here, so confirmed wins stay.
 */
const announceEdit = (id: string) => {
  const { patternType, customPatternId } = readPatternRule();
  if (patternType === 'custom' && customPatternId === id) announce('pattern-changed');
  announce('round-changed');
};

export const saveCustomPattern = ({
  id,
  name,
  grid,
  grid_size,
  has_free_space,
}: CustomPatternDraft): CustomPatternSaved => {
  if (!name || !grid) return { success: false, error: 'Name and grid required' };
  // An update writes all four columns, so a draft must be whole: one without grid_size sets the
  // pattern back to 4.
  const pattern = {
    name,
    grid: JSON.stringify(grid),
    grid_size: grid_size || 4,
    has_free_space: Number(!!has_free_space),
  };
  try {
    // A given id only updates and never creates a row, so saving a pattern that was deleted
    // meanwhile is refused.
    if (id && !updateRow('custom_patterns', id, pattern)) return { success: false, error: 'Pattern not found' };
    const savedId = id || randomUUID();
    if (!id) insertRow('custom_patterns', { id: savedId, ...pattern });
    announceEdit(savedId);
    return { success: true, id: savedId };
  } catch (error) {
    console.error('Save custom pattern error:', errorMessage(error));
    return { success: false, error: errorMessage(error) };
  }
};

export const deleteCustomPattern = (id: string) => {
  // An unknown id deletes nothing, yet the change is still announced.
  run('DELETE FROM custom_patterns WHERE id = ?', id);
  announceEdit(id);
};
