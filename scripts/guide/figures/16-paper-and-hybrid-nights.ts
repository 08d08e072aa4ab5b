/*
 * Gives the chapter one example, a card number from another playlist.
 */
import { example, type Tie } from '../ties.ts';

export const figures: readonly Tie[] = [example`card 117 of another playlist`];
