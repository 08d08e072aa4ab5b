/*
 * Gives the chapter a single tie, a percentage written as an example.
 */
import { example, type Tie } from '../ties.ts';

export const figures: readonly Tie[] = [example`At 100%`];
