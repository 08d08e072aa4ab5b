/*
 * Answers the console's request for the indicator, and has it worked out anew after changes to
 * round or participation.
 */
import { on } from '../events.ts';
import { handle } from '../shell/index.ts';
import { latestBingoIndicator, touchBingoIndicator } from './indicator.ts';

export const registerCloseToBingo = () => {
  handle('get-bingo-indicator', latestBingoIndicator);
  on('round-changed', touchBingoIndicator);
  on('participation-changed', touchBingoIndicator);
};
