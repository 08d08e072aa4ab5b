/** Figures that hold in every chapter, wherever one of them needs them. */
import { isGridSize } from '../../../lib/common/cards/grid.ts';
import { says, type Tie } from '../ties.ts';

const sizes = Array.from({ length: 10 }, (_, size) => size).filter(isGridSize);

export const everywhere: readonly Tie[] = sizes.map((size) => says`${size}×${size}`);
