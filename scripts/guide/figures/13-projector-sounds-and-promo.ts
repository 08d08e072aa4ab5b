import { constant } from '../constants.ts';
import { says, type Tie } from '../ties.ts';

/**
 * The constant counts milliseconds and the guide seconds: 5000 would read as 5.
 */
const WIN_SHOWN_SECONDS = Number(constant('game-broadcast/card-overlay.ts', 'WIN_SHOWN_MS')) / 1000;

export const figures: readonly Tie[] = [says`for ${WIN_SHOWN_SECONDS} seconds`];
