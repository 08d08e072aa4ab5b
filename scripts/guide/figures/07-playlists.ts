import { songsNeeded } from '../../../lib/cards/deal.ts';
import { example, says, type Tie } from '../ties.ts';

export const figures: readonly Tie[] = [
  says`3×3 | ${songsNeeded(3, false)}`,
  says`4×4 | ${songsNeeded(4, false)}`,
  says`5×5 | ${songsNeeded(5, false)}`,
  says`5×5 ★ | ${songsNeeded(5, true)}`,
  example`Take 50 songs`,
  example`With 50 songs and 40 players`,
  // The middle of 3,000 nights, with 40 cards dealt as the application deals them.
  example`11 songs | 34 songs`,
  example`15 songs | 41 songs`,
  example`18 songs | 45 songs`,
  example`17 songs | 45 songs`,
];
