import { DEMO_GRID_SIZE } from '../../../lib/demo-night/manifest.ts';
import { startingValue } from '../constants.ts';
import { says, type Tie } from '../ties.ts';

const CARDS = startingValue('card_generation_settings', 'number_of_cards');
const SQUARES = `${DEMO_GRID_SIZE}×${DEMO_GRID_SIZE}`;

export const figures: readonly Tie[] = [says`${CARDS} cards of ${SQUARES} squares`];
