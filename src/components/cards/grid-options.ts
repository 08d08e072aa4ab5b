/*
 * Holds the card sizes a host can pick and converts between a pick and a playlist's stored grid.
 */
import type { Choice } from '../../ui/index.ts';

export type GridOption = '3' | '4' | '5' | '5f';

export const GRID_CHOICES: readonly Choice<GridOption>[] = [
  { value: '3', label: '3×3 — digital only, no PDF' },
  { value: '4', label: '4×4' },
  { value: '5', label: '5×5' },
  { value: '5f', label: '5×5 with free centre ★' },
];

/**
 * The first character is the size, so '5f' gives 5 with a free space and '4' gives 4 without.
 */
export const gridOf = (option: GridOption) => ({ gridSize: Number(option[0]), hasFreeSpace: option === '5f' });

/** The option for the grid that a playlist has now. */
export const gridOptionOf = (playlist: { grid_size: number | null; has_free_space: number | null }): GridOption => {
  // Sizes other than 5 and 3, null included, come out as '4'.
  if (playlist.grid_size === 5) return playlist.has_free_space ? '5f' : '5';
  return playlist.grid_size === 3 ? '3' : '4';
};
