/*
 * Ties the demo's cards, grid and marking delay to the application. The card count and the delay
 * are starting values from two different settings tables.
 */
import { DEMO_GRID_SIZE } from '../../../lib/demo-night/manifest.ts';
import { startingValue } from '../constants.ts';
import { says, type Tie } from '../ties.ts';

const CARDS = startingValue('card_generation_settings', 'number_of_cards');
/**
 * The grid is square, so one size gives both sides: 5 becomes "5×5".
 */
const SQUARES = `${DEMO_GRID_SIZE}×${DEMO_GRID_SIZE}`;
const MARKED_AFTER = startingValue('game_settings', 'digital_auto_mark_delay_seconds');

export const figures: readonly Tie[] = [
  says`${CARDS} cards of ${SQUARES} squares`,
  says`marks each song after ${MARKED_AFTER} seconds`,
];
