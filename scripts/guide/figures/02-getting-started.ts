/*
 * Ties the cards each phone takes to its starting value in `game_settings`.
 */
import { startingValue } from '../constants.ts';
import { example, says, type Tie } from '../ties.ts';

const CARDS = startingValue('game_settings', 'digital_game_default_cards');

export const figures: readonly Tie[] = [example`add 50 songs or more`, says`Each phone takes ${CARDS}`];
