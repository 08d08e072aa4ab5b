/*
 * Ties what the chapter says of phone games to starting values in `game_settings`, and the share
 * of cards held back to a constant of the join code. The delay before marking stands in two
 * passages and comes from the same column in both.
 */
import { constant, startingValue } from '../constants.ts';
import { example, onOff, says, type Tie } from '../ties.ts';

const setting = (column: string) => startingValue('game_settings', column);

/** The part of the cards that is kept for players whom the host lets in. */
const kept = constant('lib/phone-game/auto-accept.ts', 'POOL_RESERVE');

/**
 * The reserve is a fraction and the guide gives a percentage, so 0.25 would read as 25%.
 */
export const figures: readonly Tie[] = [
  says`By the phone, after ${setting('digital_auto_mark_delay_seconds')} seconds`,
  says`Auto-mark player cards | ${onOff(setting('digital_auto_mark'))}`,
  says`Auto-mark delay (seconds) | ${setting('digital_auto_mark_delay_seconds')}`,
  says`Max cards per player | ${setting('digital_game_max_cards')}`,
  says`Default cards per player | ${setting('digital_game_default_cards')}`,
  says`Show players the square they need next (gold frame) | ${onOff(setting('digital_show_next_required'))}`,
  says`Show bingo alert on broadcast | ${onOff(setting('show_bingo_alert'))}`,
  says`Auto-accept join requests | ${onOff(setting('digital_auto_accept'))}`,
  says`fewer than ${100 * Number(kept)}% of the cards`,
  example`40 players with 2 cards each need 80`,
];
