import { seedRules } from '../../../lib/common/competitions/scoring.ts';
import type { PatternType } from '../../../lib/common/game/patterns.ts';
import { example, says, type Tie } from '../ties.ts';

/** What a new competition gives for a win with the pattern, or for a card. */
const pointsFor = (pattern: PatternType | null) =>
  seedRules('').find(({ pattern_type }) => pattern_type === pattern)?.points ?? 0;

export const figures: readonly Tie[] = [
  says`Each card played | ${pointsFor(null)}`,
  says`Full house | ${pointsFor('full')}`,
  says`Every other pattern | ${pointsFor('horizontal')}`,
  example`10 games at The Crown`,
  example`The 3 best`,
];
