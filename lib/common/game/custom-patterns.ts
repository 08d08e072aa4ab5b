/** Winning patterns that the host has drawn. Each is offered only for the grid that it was drawn for. */
import type { PatternMask } from './patterns.ts';

export interface CustomPatternEntry {
  id: string;
  name: string;
  grid_size: number;
  has_free_space: number;
}

export interface CustomPattern extends CustomPatternEntry {
  /** A `PatternMask` as JSON. */
  grid: string;
  created_at: string;
}

/** The squares of a stored pattern; null when there is none that could be read. */
export const storedMask = (pattern: Pick<CustomPattern, 'grid'> | null | undefined): PatternMask | null => {
  try {
    const mask: unknown = JSON.parse(pattern?.grid ?? 'null');
    return Array.isArray(mask) && mask.length > 0 && mask.every(Array.isArray) ? (mask as PatternMask) : null;
  } catch {
    return null;
  }
};

/** Without a size every pattern; without `hasFreeSpace` those with and without a free centre. */
export interface CustomPatternFilter {
  gridSize?: number | null;
  hasFreeSpace?: boolean | number | null;
}

export interface CustomPatternDraft {
  /** Of the pattern that is edited; none for a new one. */
  id?: string | null;
  name: string;
  grid: PatternMask;
  /** 4 when there is none. */
  grid_size?: number;
  has_free_space?: boolean | number;
}

export type CustomPatternSaved = { success: true; id: string } | { success: false; error: string };
