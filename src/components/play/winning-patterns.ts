/** The patterns that win a game, and whether the chosen one goes with tonight's cards. */
import { gridLabel } from '../../../lib/common/cards/grid.ts';
import type { GameSettings } from '../../../lib/common/game/settings.ts';

interface PatternOption {
  readonly value: string;
  readonly label: string;
}

export const LINE_PATTERN_OPTIONS: readonly PatternOption[] = [
  { value: 'horizontal', label: 'Horizontal Line' },
  { value: 'vertical', label: 'Vertical Line' },
  { value: 'diagonal', label: 'Diagonal' },
  { value: 'corners', label: 'Four Corners' },
];

/** Cards of 3 x 3 have no room for these. */
export const DOUBLE_PATTERN_OPTIONS: readonly PatternOption[] = [
  { value: 'd-horizontal', label: 'Double Horizontal' },
  { value: 'd-vertical', label: 'Double Vertical' },
  { value: 'cross', label: 'Cross' },
];

export const FULL_HOUSE_OPTION: PatternOption = { value: 'full', label: 'Full House' };

/** The row and the column of the free square. */
export const centreIndex = (size: number): number => Math.floor(size / 2);

/** The rows of a pattern of the host's own, each square in it or not: at first only the free square. */
export const newPatternMask = (size: number, freeSquare: boolean): boolean[][] => {
  const centre = centreIndex(size);
  return Array.from({ length: size }, (_, row) =>
    Array.from({ length: size }, (_, column) => freeSquare && row === centre && column === centre),
  );
};

type Grids = Partial<
  Pick<GameSettings, 'grid_size' | 'has_free_space' | 'winning_pattern_grid_size' | 'winning_pattern_has_free_space'>
>;

/** What to say of a pattern that was chosen for other cards than tonight's; null when it fits. */
export const patternMismatchHint = (settings: Grids | null | undefined): string | null => {
  if (!settings) return null;
  const pattern = gridLabel(settings.winning_pattern_grid_size ?? 4, settings.winning_pattern_has_free_space);
  const cards = gridLabel(settings.grid_size ?? 4, settings.has_free_space);
  return pattern === cards ? null : `Set for ${pattern}, but tonight's cards are ${cards} — open to fix`;
};

export const patternFitsCards = (settings: Grids | null | undefined): boolean => patternMismatchHint(settings) === null;
