import { errorMessage } from '../../lib/common/error-message.ts';
import type { PatternMask } from '../../lib/common/game/patterns.ts';
import { row } from '../database/index.ts';

export interface PatternRule {
  patternType: string;
  customPatternId: string | null;
  /** The host's own pattern; null when it is gone or damaged, and then no card wins. */
  customMask: PatternMask | null;
  /** That pattern is there, but damaged. */
  unreadable: boolean;
  /** There are no game settings to read it from. */
  missing: boolean;
}

const readMask = (patternId: string): Pick<PatternRule, 'customMask' | 'unreadable'> => {
  try {
    const pattern = row<{ grid: string }>('SELECT grid FROM custom_patterns WHERE id = ?', patternId);
    return { customMask: pattern ? JSON.parse(pattern.grid) : null, unreadable: false };
  } catch (error) {
    console.error('Failed to load custom pattern mask:', errorMessage(error));
    return { customMask: null, unreadable: true };
  }
};

/** The winning pattern in play. */
export const readPatternRule = (): PatternRule => {
  const settings = row<{ type: string | null; id: string | null }>(
    'SELECT winning_pattern_type AS type, custom_pattern_id AS id FROM game_settings LIMIT 1',
  );
  const patternType = settings?.type || 'horizontal';
  const customPatternId = settings?.id || null;
  const mask =
    patternType === 'custom' && customPatternId ? readMask(customPatternId) : { customMask: null, unreadable: false };
  return { patternType, customPatternId, ...mask, missing: !settings };
};
