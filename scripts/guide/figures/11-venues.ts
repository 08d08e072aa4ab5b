/*
 * Supplies one tie, a time of day told as an example.
 */
import { example, type Tie } from '../ties.ts';

export const figures: readonly Tie[] = [example`half past eleven`];
